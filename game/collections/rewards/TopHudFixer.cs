namespace Vantor.UI;

/// <summary>Hides the top bar while new collections or rewards are presented.</summary>
public class TopHudFixer : Component
{
    public Canvas targetCanvas = null!;

    /// <summary>The view of new collections. Looked up in the scene if it isn't set.</summary>
    public GlobalCollectionUnlockedView? globalCollectionUnlockedView;

    /// <summary>The view of rewards. Looked up in the scene if it isn't set.</summary>
    public RewardsView? rewardsView;

    protected override void OnStep()
    {
        if (!HelperCore.IsFrameToUpdate())
            return;

        globalCollectionUnlockedView = globalCollectionUnlockedView.NullIfDestroyed() ?? World.Scenes.Find<GlobalCollectionUnlockedView>(withInactive: true);
        rewardsView = rewardsView.NullIfDestroyed() ?? World.Scenes.Find<RewardsView>(withInactive: true);
        if (globalCollectionUnlockedView is null || rewardsView is null)
            return;

        var isPresenting = globalCollectionUnlockedView.groupTransition.hasEntered || rewardsView.rewardViewTransition.hasEntered;
        targetCanvas.Enabled = !isPresenting;
    }
}

namespace Vantor.UI;

/// <summary>Switches the top bar off while new collections or rewards are presented.</summary>
public class TopHudFixer : Component
{
    public Canvas targetCanvas = null!;

    /// <summary>Found in the scene when it isn't given.</summary>
    public GlobalCollectionUnlockedView? globalCollectionUnlockedView;

    /// <summary>Found in the scene when it isn't given.</summary>
    public RewardsView? rewardsView;

    protected override void OnStep()
    {
        if (!HelperCore.IsFrameToUpdate())
            return;
        globalCollectionUnlockedView = globalCollectionUnlockedView.OrNone() ?? World.Scenes.Find<GlobalCollectionUnlockedView>(withInactive: true);
        rewardsView = rewardsView.OrNone() ?? World.Scenes.Find<RewardsView>(withInactive: true);
        if (globalCollectionUnlockedView is not null && rewardsView is not null)
            targetCanvas.Enabled =
                !globalCollectionUnlockedView.groupTransition.hasEntered && !rewardsView.rewardViewTransition.hasEntered;
    }
}

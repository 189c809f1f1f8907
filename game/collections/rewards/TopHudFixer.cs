namespace Vantor.UI;

/// <summary>Hides the top bar while new collections or rewards are presented.</summary>
public class TopHudFixer : Component
{
    public Canvas targetCanvas = null!;

    /// <summary>The view of new collections. Looked up in the scene if it isn't set.</summary>
    public GlobalCollectionUnlockedView? globalCollectionUnlockedView;

    /// <summary>The view of rewards. Looked up in the scene if it isn't set.</summary>
    public RewardsView? rewardsView;

    /// <summary>Shows or hides the top bar. Checks only every few frames whether something is presented.</summary>
    protected override void OnStep()
    {
        if (!HelperCore.IsFrameToUpdate())
            return;

        FindViews();
        if (globalCollectionUnlockedView is null || rewardsView is null)
            return;

        var areCollectionsShown = globalCollectionUnlockedView.groupTransition.hasEntered;
        var areRewardsShown = rewardsView.rewardViewTransition.hasEntered;
        targetCanvas.Enabled = !areCollectionsShown && !areRewardsShown;
    }

    /// <summary>Looks for the views in the scene if they aren't known yet, or don't exist any more.</summary>
    void FindViews()
    {
        globalCollectionUnlockedView = globalCollectionUnlockedView.NullIfDestroyed() ?? World.Scenes.Find<GlobalCollectionUnlockedView>(withInactive: true);
        rewardsView = rewardsView.NullIfDestroyed() ?? World.Scenes.Find<RewardsView>(withInactive: true);
    }
}

namespace Vantor;

/// <summary>Tip for new players that points to a building's upgrade button if the player can pay the price.</summary>
public class UpgradeBuildingTip : PointingTip
{
    public CostButtonUI upgradeButton = null!;

    static bool HasCompleted(TutorialStageType stage) =>
        GameData.Player.playerTutorials.CheckTutorialHasCompleted(stage);

    public override bool CheckActiveTip()
    {
        var isPageOpen = Object.IsActiveInHierarchy;
        var canPressButton = upgradeButton is { Object.IsActiveInHierarchy: true, buttonUI.button.IsInteractable: true };
        if (!isPageOpen || !canPressButton)
            return false;

        // the tip is for players who know minor levels from a tutorial, but not major ones yet
        var knowsMinorLevels = HasCompleted(TutorialStageType.UpgradeBuildingMinor);
        var knowsMajorLevels = HasCompleted(TutorialStageType.UpgradeBuildingMajor);
        if (!knowsMinorLevels || knowsMajorLevels)
            return false;

        var minorLevelPrice = GameData.UpgradingBuilding.buildingSaveData?.GetBuildingData()?.minorLevel?.costData;
        return minorLevelPrice is not null && GameData.Wallet.CheckCosts(minorLevelPrice);
    }

    public override void SetActiveTip(bool enable)
    {
        base.SetActiveTip(enable);
        StopPointing();
        if (enable)
            PointAt(PointingHandFactory.CreateHandSettingsBlockingOtherTaps(upgradeButton.Object));
    }

    /// <summary>Adds the tip to the page for minor levels.</summary>
    public static void AddToPage(MinorUpgradeBuildingView page)
    {
        var tip = page.Object.Add<UpgradeBuildingTip>(newTip => newTip.upgradeButton = page.upgradeBt);
        page.Object.Add<TipsNotificationTriggerComponent>(trigger =>
        {
            // the tip can become active at any time, for example when the player gets coins
            trigger.checkOnUpdate = true;
            trigger.tipComponents = [tip];
        });
    }
}

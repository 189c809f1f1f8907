namespace Vantor;

/// <summary>Tip for new players that points to a building's upgrade button if the player can pay the price.</summary>
public class UpgradeBuildingTip : PointingTip
{
    public CostButtonUI upgradeButton = null!;

    static bool HasCompleted(TutorialStageType stage) =>
        GameData.Player.playerTutorials.CheckTutorialHasCompleted(stage);

    public override bool CheckActiveTip() =>
        Object.IsActiveInHierarchy && HasCompleted(TutorialStageType.UpgradeBuildingMinor) && !HasCompleted(TutorialStageType.UpgradeBuildingMajor)
        && upgradeButton is { Object.IsActiveInHierarchy: true, buttonUI.button.IsInteractable: true }
        && GameData.UpgradingBuilding.buildingSaveData?.GetBuildingData()?.minorLevel is { } minorLevel
        && GameData.Wallet.CheckCosts(minorLevel.costData);

    public override void SetActiveTip(bool enable)
    {
        base.SetActiveTip(enable);
        RemoveTargetEffects();
        if (enable)
            ShowTargetEffects(PointingHandFactory.CreateHandSettingsBlockingOtherTaps(upgradeButton.Object));
    }

    public static void AddToPage(MinorUpgradeBuildingView page)
    {
        var tip = page.Object.Add<UpgradeBuildingTip>(one => one.upgradeButton = page.upgradeBt);
        page.Object.Add<TipsNotificationTriggerComponent>(trigger => (trigger.checkOnUpdate, trigger.tipComponents) = (true, [tip]));
    }
}

namespace Vantor;

/// <summary>
/// Tip that points to the upgrade button if the player can pay for a minor level. It is shown until the player has upgraded a building to its next major level.
/// </summary>
public class UpgradeBuildingTip : PointingTip
{
    public CostButtonUI upgradeButton = null!;

    static bool HasCompleted(TutorialStageType stage) =>
        DataContainers.Get<RuntimePlayerDataScriptable>().Data.playerTutorials.CheckTutorialHasCompleted(stage);

    public override bool CheckActiveTip() =>
        Object.IsActiveInHierarchy && HasCompleted(TutorialStageType.UpgradeBuildingMinor) && !HasCompleted(TutorialStageType.UpgradeBuildingMajor)
        && upgradeButton is { Object.IsActiveInHierarchy: true, buttonUI.button.IsInteractable: true }
        && DataContainers.Get<RuntimeUpgradingBuildingScriptable>().Data.buildingSaveData?.GetBuildingData()?.minorLevel is { } minorLevel
        && DataContainers.Get<RuntimePlayerWalletScriptable>().Data.CheckCosts(minorLevel.costData);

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

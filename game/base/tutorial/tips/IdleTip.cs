using Vantor.Tutorial.Requirements;

namespace Vantor;

/// <summary>Finds the next useful action in one feature of the game. Implementations are found by reflection.</summary>
public interface INextStepTip
{
    /// <summary>
    /// Returns the objects at which the tip's white glove points, or null if this feature has no next action. Called when the player has done nothing for a
    /// while.
    /// </summary>
    TargetObjectSettingsData[]? FindNextStepTargets();
}

/// <summary>A tip that points at the next useful action. If no feature suggests one, it points at the button that the Enter key presses.</summary>
public sealed class IdleTip : PointingTip
{
    /// <summary>The parent of the tip's pointing hand. It lies above all pages and popups.</summary>
    public AnchoredRect topmostContainer = null!;

    readonly INextStepTip[] nextStepTips = ImplementationFinder.CreateAll<INextStepTip>();

    /// <summary>The objects at which the tip points. <see cref="CheckActiveTip"/> searches for them before the tip is shown.</summary>
    TargetObjectSettingsData[] tipTargets = [];

    /// <summary>The object that <see cref="SearchForTarget"/> returned when the tip's effects were last updated.</summary>
    SceneObject? lastFoundTarget;

    bool IsShown => enable;

    /// <summary>Searches for the next useful action. The tip can be shown if there is one.</summary>
    public override bool CheckActiveTip()
    {
        var isOtherEffectShown = World.Scenes.Find<ObjectEffectBase>() is not null;
        var canShowTip = !isOtherEffectShown && !WaitRequirementNoLoadingScreen.IsLoadingScreenShown;
        var foundTargets = canShowTip ? FindNextStepTargets() : null;
        tipTargets = foundTargets ?? [];
        return foundTargets is not null;
    }

    TargetObjectSettingsData[]? FindNextStepTargets()
    {
        foreach (var tip in nextStepTips)
        {
            var targets = tip.FindNextStepTargets();
            if (targets is not null)
                return targets;
        }

        // without a suggestion from a feature, point at the main button of the page
        var mainButton = FindButtonForEnterKey();
        if (mainButton is null)
            return null;

        return [PointingHandFactory.CreatePointingHandSettings(new LocalTarget { target = mainButton })];
    }

    /// <summary>Returns the button that the Enter key presses. Null if no tip may point at it, for example because it would spend gems.</summary>
    public static SceneObject? FindButtonForEnterKey()
    {
        // the component EnterKeyShortcut marks the main button of a page
        return World.Current.Scenes.FindAll<EnterKeyShortcut>().Find(CanBeSuggested)?.Object;

        static bool CanBeSuggested(EnterKeyShortcut shortcut)
        {
            var canBePressed = shortcut.button is { IsInteractableInHierarchy: true, CanBeTapped: true };
            if (!canBePressed || shortcut.isIgnoredByTutorialTips)
                return false;

            var costs = shortcut.Object.GetInParents<CostButtonUI>()?.costsData;
            return CanPayWithoutGems(costs);
        }
    }

    /// <summary>Returns the button with which the player leaves a building, unless a popup covers it.</summary>
    public static SceneObject? FindLeaveBuildingButton()
    {
        var door = World.Current.Scenes.FindObject("leave");
        var canBeTapped = door?.GetInBranch<Button>() is { CanBeTapped: true };
        return canBeTapped ? door : null;
    }

    /// <summary>Returns whether the player can pay the costs without gems. Tips never suggest spending gems.</summary>
    static bool CanPayWithoutGems(CostData[]? costs)
    {
        if (costs is null)
            return true;

        var needsGems = PlayerWalletData.CheckHasCost(costs, CurrencyType.HC);
        return !needsGems && GameData.Wallet.CheckCosts(costs);
    }

    public override void SetActiveTip(bool enable)
    {
        base.SetActiveTip(enable);
        StopPointing();
        if (!enable)
            return;

        // CheckActiveTip has found these targets
        foreach (var target in tipTargets)
            target.SetEffectParent(topmostContainer);
        PointAt(tipTargets);

        // OnStep points again as soon as the search returns another object
        lastFoundTarget = SearchForTarget();
    }

    /// <summary>Searches for the object at which the tip should point now. Returns null if the tip has a fixed object, or several.</summary>
    SceneObject? SearchForTarget()
    {
        var hasSearchFunction = tipTargets is [{ target: LocalTarget { findTarget: not null } }];
        return hasSearchFunction ? tipTargets[0].target.GetTarget() : null;
    }

    protected override void OnStep()
    {
        if (IsShown && HelperCore.IsFrameToUpdate())
            PointAgainIfTargetChanged();
    }

    /// <summary>Shows the tip's effects again if the search now finds another object. They then point at this object.</summary>
    void PointAgainIfTargetChanged()
    {
        var foundTarget = SearchForTarget();
        if (foundTarget == lastFoundTarget)
            return;

        lastFoundTarget = foundTarget;
        PointAt(tipTargets);
    }
}

/// <summary>Shows tips when a new player does nothing for a while. On the city's main page, another component shows the tips.</summary>
public sealed class IdleTipTrigger : TipsNotificationTriggerComponent
{
    protected override void OnCreated()
    {
        base.OnCreated();
        listeners.Add<TriggerOpenPopup>(_ => HideTip()).Add<TriggerClosePopup>(_ => HideTip());
    }

    protected override void CheckPage(TriggerChangePage change) => HideTip();

    protected override void OnStep()
    {
        var isPlayerDoingSomething = World.Input is { Touches.Count: > 0 } or { PressedKeys.Count: > 0 } or { WheelNotches: not 0 };
        if (isPlayerDoingSomething)
            HideTip();
        base.OnStep();
    }

    /// <summary>Hides the tip until the player has again done nothing for a while. Call it if something has happened that makes the tip outdated.</summary>
    public void HideTip()
    {
        SetActive(false);
        ResetIdleTimer();
    }

    // a tip that is shown stays until the player does something, so no other tip is searched for
    protected override bool CanCheckIdleTime() => !tipComponents[0].enable && GameData.Get<RuntimePlayerTutorialScriptable>().AreStagesCreated;

    // tips are also allowed during a tutorial, because it may be waiting without showing anything
    protected override bool IsTutorialActive => false;

    protected override bool CheckActiveNotification() => HasIdleTimeBeenCompleted() && !CityPages.IsCityInView && base.CheckActiveNotification();

    /// <summary>Adds the tip, and the component that shows it when the player does nothing for a while.</summary>
    public static void AddTo(SceneObject sceneObject)
    {
        // the pointing hand has its own canvas in front of everything else, also in front of error messages
        var tip = sceneObject.Add<IdleTip>(static idleTip =>
            idleTip.topmostContainer = Canvas.Create("way on", CanvasSortOrder.Errors + 1, idleTip.Object).Rect);

        sceneObject.Add<IdleTipTrigger>(trigger =>
        {
            trigger.checkIdleTime = true;
            trigger.tipComponents = [tip];
        });
    }
}

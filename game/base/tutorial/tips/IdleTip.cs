using Vantor.Tutorial.Requirements;

namespace Vantor;

/// <summary>Finds the next useful action in one feature of the game. Implementations are found by reflection.</summary>
public interface INextStepTip
{
    /// <summary>Returns the objects at which the tip's white glove points, or null if this feature has no next action.</summary>
    TargetObjectSettingsData[]? FindNextStepTargets();
}

/// <summary>A tip that points at the next useful action. If no feature suggests one, it points at the button that the Enter key presses.</summary>
public sealed class IdleTip : PointingTip
{
    /// <summary>The parent of the tip's pointing hand. It lies above all pages and popups.</summary>
    public AnchoredRect pointingHandContainer = null!;

    readonly INextStepTip[] nextStepTips = ImplementationFinder.CreateAll<INextStepTip>();
    TargetObjectSettingsData[]? foundTargets;
    SceneObject? shownTarget;

    public override bool CheckActiveTip()
    {
        // show no tip while there is a loading screen or another effect that points at something
        foundTargets = WaitRequirementNoLoadingScreen.IsLoadingScreenShown || World.Scenes.Find<ObjectEffectBase>() is not null ? null : FindNextStepTargets();
        return foundTargets is not null;
    }

    TargetObjectSettingsData[]? FindNextStepTargets()
    {
        foreach (var tip in nextStepTips)
            if (tip.FindNextStepTargets() is { } targets)
                return targets;
        return FindButtonForEnterKey() is { } button ? [PointingHandFactory.CreatePointingHandSettings(new LocalTarget { target = button })] : null;
    }

    public static SceneObject? FindButtonForEnterKey() => World.Current.Scenes.FindAll<EnterKeyShortcut>()
        .Find(static enter => !enter.isIgnoredByTutorialTips && enter.button is { IsInteractableInHierarchy: true, CanBeTapped: true }
            && CanPayWithoutGems(enter.Object.GetInParents<CostButtonUI>()?.costsData))?.Object;

    /// <summary>Returns the button with which the player leaves a building, unless a popup covers it.</summary>
    public static SceneObject? FindLeaveBuildingButton() =>
        World.Current.Scenes.FindObject("leave") is { } door && door.GetInBranch<Button>() is { CanBeTapped: true } ? door : null;

    /// <summary>Returns whether the player can pay the costs without gems. Tips never suggest spending gems.</summary>
    static bool CanPayWithoutGems(CostData[]? costs) =>
        costs is null || !PlayerWalletData.CheckHasCost(costs, CurrencyType.HC) && GameData.Wallet.CheckCosts(costs);

    public override void SetActiveTip(bool enable)
    {
        base.SetActiveTip(enable);
        RemoveTargetEffects();
        if (!enable)
            return;

        foreach (var target in foundTargets!)
        {
            target.overrideContent = true;
            target.contentType = ContentType.LOCAL;
            target.content = pointingHandContainer;
        }

        ShowTargetEffects(foundTargets);
        shownTarget = CurrentTarget;
    }

    /// <summary>The object at which the tip should point now. Null if it isn't determined by a search function.</summary>
    SceneObject? CurrentTarget => foundTargets is [{ target: LocalTarget { findTarget: not null } target }] ? target.GetTarget() : null;

    protected override void OnStep()
    {
        if (!enable || !HelperCore.IsFrameToUpdate() || CurrentTarget is var next && next == shownTarget)
            return;
        shownTarget = next;
        ShowTargetEffects(foundTargets!);
    }
}

/// <summary>Shows tips when a new player does nothing for a while. On the city's main page, another component shows the tips.</summary>
public sealed class IdleTipTrigger : TipsNotificationTriggerComponent
{
    static bool IsTutorialLoaded => GameData.Get<RuntimePlayerTutorialScriptable>().currentTutorialController is { tutorialGroupList.Count: > 0 };

    protected override void OnCreated()
    {
        base.OnCreated();
        listeners.Add<TriggerOpenPopup>(_ => HideTip()).Add<TriggerClosePopup>(_ => HideTip());
    }

    protected override void CheckPage(TriggerChangePage change) => HideTip();

    protected override void OnStep()
    {
        if (World.Input is { Touches.Count: > 0 } or { PressedKeys.Count: > 0 } or { WheelNotches: not 0 })
            HideTip();
        base.OnStep();
    }

    void HideTip()
    {
        SetActive(false);
        ResetIdleTimer();
    }

    // a tip that is shown stays until the player does something, so no other tip is searched for
    protected override bool CanCheckIdleTime() => !tipComponents[0].enable && IsTutorialLoaded;

    // tips are also allowed during a tutorial, because it may be waiting without showing anything
    protected override bool IsTutorialActive => false;

    protected override bool CheckActiveNotification() => HasIdleTimeBeenCompleted() && !CityPages.IsCityInView && base.CheckActiveNotification();

    public static void AddTo(SceneObject sceneObject)
    {
        var tip = sceneObject.Add<IdleTip>(static idleTip => idleTip.pointingHandContainer = Canvas.Create("way on",
            CanvasSortOrder.Errors + 1, idleTip.Object).Rect);
        sceneObject.Add<IdleTipTrigger>(trigger => (trigger.checkIdleTime, trigger.tipComponents) = (true, [tip]));
    }
}

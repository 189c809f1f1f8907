using Vantor.Tutorial.Requirements;

namespace Vantor;

/// <summary>Finds the next useful action in one feature of the game. Implementations are found by reflection.</summary>
public interface INextStepTip
{
    /// <summary>Returns the targets that the glove points at, or null if there is no next action here.</summary>
    TargetObjectSettingsData[]? Find();
}

/// <summary>Points at the next useful action: one that a feature suggests, or the button that the Enter key presses.</summary>
public sealed class IdleTip : PointingTip
{
    /// <summary>The parent of the glove. It lies above everything that has buttons.</summary>
    public Rect effectParent = null!;

    readonly INextStepTip[] nextStepTips = Kinds.CreateAll<INextStepTip>();
    TargetObjectSettingsData[]? foundTargets;
    SceneObject? shownTarget;

    static PlayerWalletData Wallet => DataContainers.Get<RuntimePlayerWalletScriptable>().Data;

    public override bool CheckActiveTip()
    {
        // don't show a second glove
        foundTargets = WaitRequirementNoLoadingScreen.IsLoadingScreenShown || World.Scenes.Find<ObjectEffectBase>() is not null ? null : FindNextStep();
        return foundTargets is not null;
    }

    TargetObjectSettingsData[]? FindNextStep()
    {
        foreach (var way in nextStepTips)
            if (way.Find() is { } known)
                return known;
        return FindEnterButton() is { } button ? [GloveFactory.PointAt(new LocalTarget { target = button })] : null;
    }

    public static SceneObject? FindEnterButton() => World.Current.Scenes.FindAll<EnterButtonUI>()
        .Find(static one => !one.isDecision && one.button is { CanBeUsed: true, CanBeTapped: true }
            && CanPayWithoutGems(one.Object.GetInParents<CostButtonUI>()?.costsData))?.Object;

    /// <summary>Returns the button that leaves a room, unless a popup covers it.</summary>
    public static SceneObject? FindLeaveButton() =>
        World.Current.Scenes.FindObject("leave") is { } door && door.GetInBranch<Button>() is { CanBeTapped: true } ? door : null;

    /// <summary>Returns whether the player can pay the costs without gems. Tips never suggest spending gems.</summary>
    static bool CanPayWithoutGems(CostData[]? costs) => costs is null || !PlayerWalletData.CheckHasCost(costs, CurrencyType.HC) && Wallet.CheckCosts(costs);

    public override void SetActiveTip(bool enable)
    {
        base.SetActiveTip(enable);
        RemoveEffects();
        if (!enable)
            return;
        foreach (var one in foundTargets!)
            (one.overrideContent, one.contentType, one.content) = (true, ContentType.LOCAL, effectParent);
        ShowEffects(foundTargets);
        shownTarget = CurrentTarget;
    }

    /// <summary>The current object of a target that is searched for again and again. Null for other targets.</summary>
    SceneObject? CurrentTarget => foundTargets is [{ target: LocalTarget { find: not null } target }] ? target.GetTarget() : null;

    protected override void OnStep()
    {
        if (!enable || !HelperCore.IsFrameToUpdate() || CurrentTarget is var next && next == shownTarget)
            return;
        shownTarget = next;
        ShowEffects(foundTargets!);
    }
}

/// <summary>Shows tips outside the city when a new player does nothing for a while. The city has tips of its own.</summary>
public sealed class IdleTipsNotificationTriggerComponent : TipsNotificationTriggerComponent
{
    static bool IsTutorialLoaded => DataContainers.Get<RuntimePlayerTutorialScriptable>().currentTutorialController is { tutorialGroupList.Count: > 0 };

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

    // don't replace a tip that is shown; it stays until the player does something
    protected override bool CanCheckIdleTime() => !tipComponents[0].enable && IsTutorialLoaded;

    // a tutorial can pause without showing anything, so tips are allowed; IdleTip checks whether another effect is shown
    protected override bool IsTutorialActive => false;

    protected override bool CheckActiveNotification() => HasIdleTimeBeenCompleted() && !CityPages.IsCityInView && base.CheckActiveNotification();

    public static void Build(SceneObject owner)
    {
        var tip = owner.Add<IdleTip>(static one => one.effectParent = Canvas.Create("way on", CanvasSortOrder.Errors + 1, one.Object).Rect);
        owner.Add<IdleTipsNotificationTriggerComponent>(trigger => (trigger.checkIdleTime, trigger.tipComponents) = (true, [tip]));
    }
}

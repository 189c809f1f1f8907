using Vantor.Tutorial.Requirements;

namespace Vantor;

/// <summary>Finds the next useful action in one feature of the game. Implementations are found by reflection.</summary>
public interface IWayOn
{
    /// <summary>Returns the targets that the glove points at, or null if there is no next action here.</summary>
    TargetObjectSettingsData[]? Find();
}

/// <summary>Points at the next useful action: one that a feature suggests, or the button that the Enter key presses.</summary>
public sealed class WayOnTip : PointingTip
{
    /// <summary>The parent of the glove. It lies above everything that has buttons.</summary>
    public Rect layer = null!;

    readonly IWayOn[] ways = Kinds.Make<IWayOn>();
    TargetObjectSettingsData[]? found;
    SceneObject? pointed;

    static PlayerWalletData Wallet => Containers.Get<RuntimePlayerWalletScriptable>().Data;

    public override bool CheckActiveTip()
    {
        // don't show a second glove
        found = WaitRequirementScreen.IsCovered || World.Scenes.Find<ObjectEffectBase>() is not null ? null : FindWay();
        return found is not null;
    }

    TargetObjectSettingsData[]? FindWay()
    {
        foreach (var way in ways)
            if (way.Find() is { } known)
                return known;
        return FindButton() is { } button ? [Glove.On(new LocalTarget { target = button })] : null;
    }

    public static SceneObject? FindButton() => World.Current.Scenes.FindAll<EnterButtonUI>()
        .Find(static one => !one.isDecision && one.button is { CanBeUsed: true, IsWithinReach: true } && IsPayable(one.Object.GetInParents<CostButtonUI>()?.costsData))?.Object;

    /// <summary>Returns the button that leaves a room, unless a popup covers it.</summary>
    public static SceneObject? FindDoor() => World.Current.Scenes.FindObject("leave") is { } door && door.GetInBranch<Button>() is { IsWithinReach: true } ? door : null;

    /// <summary>Returns whether the player can pay the costs without gems. Tips never suggest spending gems.</summary>
    static bool IsPayable(CostData[]? costs) => costs is null || !PlayerWalletData.CheckHasCost(costs, CurrencyType.HC) && Wallet.CheckCosts(costs);

    public override void SetActiveTip(bool enable)
    {
        base.SetActiveTip(enable);
        Release();
        if (!enable)
            return;
        foreach (var one in found!)
            (one.overrideContent, one.contentType, one.content) = (true, ContentType.LOCAL, layer);
        Point(found);
        pointed = Next;
    }

    /// <summary>The current object of a target that is searched for again and again. Null for other targets.</summary>
    SceneObject? Next => found is [{ target: LocalTarget { find: not null } target }] ? target.GetTarget() : null;

    protected override void OnStep()
    {
        if (!enable || !HelperCore.IsFrameToUpdate() || Next is var next && next == pointed)
            return;
        pointed = next;
        Point(found!);
    }
}

/// <summary>Shows tips outside the city when a new player does nothing for a while. The city has tips of its own.</summary>
public sealed class WayOnTipsNotificationTriggerComponent : TipsNotificationTriggerComponent
{
    static bool HasBegun => Containers.Get<RuntimePlayerTutorialScriptable>().currentTutorialController is { tutorialGroupList.Count: > 0 };

    protected override void OnCreated()
    {
        base.OnCreated();
        listeners.Add<TriggerOpenPopup>(_ => Leave()).Add<TriggerClosePopup>(_ => Leave());
    }

    protected override void CheckPage(TriggerChangePage change) => Leave();

    protected override void OnStep()
    {
        if (World.Input is { Touches.Count: > 0 } or { Pressed.Count: > 0 } or { Wheel: not 0 })
            Leave();
        base.OnStep();
    }

    void Leave()
    {
        SetActive(false);
        ResetIdleTimer();
    }

    // don't replace a tip that is shown; it stays until the player does something
    protected override bool CanCheckIdleTime() => !tipComponents[0].enable && HasBegun;

    // a tutorial can pause without showing anything, so tips are allowed; WayOnTip checks whether another effect is shown
    protected override bool IsTaught => false;

    protected override bool CheckActiveNotification() => HasIdleTimeBeenCompleted() && !CityPages.IsInView && base.CheckActiveNotification();

    public static void Build(SceneObject owner)
    {
        var tip = owner.Add<WayOnTip>(static one => one.layer = Canvas.Create("way on", ScreenOrder.Errors + 1, one.Object).Rect);
        owner.Add<WayOnTipsNotificationTriggerComponent>(trigger => (trigger.checkIdleTime, trigger.tipComponents) = (true, [tip]));
    }
}

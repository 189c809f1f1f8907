using Vantor.Tutorial.Requirements;

namespace Vantor;

/// <summary>Knows what leads on in one place. It lies in the folder of its feature, and is found by itself.</summary>
public interface IWayOn
{
    /// <summary>Where the glove taps, or what it carries and where to; none where it knows nothing.</summary>
    TargetObjectSettingsData[]? Find();
}

/// <summary>What leads on: something that a feature knows, or else the button that Enter presses.</summary>
public sealed class WayOnTip : PointingTip
{
    /// <summary>Above everything that has a button, also the theatre and the till.</summary>
    public Rect layer = null!;

    readonly IWayOn[] ways = Kinds.Make<IWayOn>();
    TargetObjectSettingsData[]? found;
    SceneObject? pointed;

    static PlayerWalletData Wallet => Containers.Get<RuntimePlayerWalletScriptable>().Data;

    public override bool CheckActiveTip()
    {
        // one glove is enough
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

    /// <summary>The way out of a room, unless a window lies over it.</summary>
    public static SceneObject? FindDoor() => World.Current.Scenes.FindObject("leave") is { } door && door.GetInBranch<Button>() is { IsWithinReach: true } ? door : null;

    /// <summary>Nobody is led to spend gems.</summary>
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

    /// <summary>What a way that changes by itself leads to now.</summary>
    SceneObject? Next => found is [{ target: LocalTarget { find: not null } target }] ? target.GetTarget() : null;

    protected override void OnStep()
    {
        if (!enable || !HelperCore.IsFrameToUpdate() || Next is var next && next == pointed)
            return;
        pointed = next;
        Point(found!);
    }
}

/// <summary>Helps a newcomer who does nothing for a while, wherever he is. The town has tips of its own.</summary>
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

    // it stays until he does something
    protected override bool CanCheckIdleTime() => !tipComponents[0].enable && HasBegun;

    // a lesson may leave him alone for a while; the tip looks whether anything points at something
    protected override bool IsTaught => false;

    protected override bool CheckActiveNotification() => HasIdleTimeBeenCompleted() && !CityPages.IsInView && base.CheckActiveNotification();

    public static void Build(SceneObject owner)
    {
        var tip = owner.Add<WayOnTip>(static one => one.layer = Canvas.Create("way on", ScreenOrder.Errors + 1, one.Object).Rect);
        owner.Add<WayOnTipsNotificationTriggerComponent>(trigger => (trigger.checkIdleTime, trigger.tipComponents) = (true, [tip]));
    }
}

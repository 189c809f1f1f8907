namespace Vantor;

/// <summary>
/// A tip for players who hesitate in the city. It shows what to do next. Features implement this interface for their tips, which are found automatically.
/// </summary>
public interface ICityTipDefinition
{
    /// <summary>The priority of this tip. Of all tips whose conditions are met, the one with the lowest number is shown.</summary>
    int TipOrder { get; }

    TipComponent CreateTip(SceneObject owner);
}

/// <summary>
/// Shows a tip when the player is in the city and hasn't done anything for a while. Shows none while a large notification badge already attracts attention.
/// </summary>
public class CityBuildingTipsNotificationTriggerComponent : TipsNotificationTriggerComponent
{
    static bool IsVisiting => GameData.Get<RuntimeVisitCityScriptable>().Data.isVisiting;

    /// <summary>Whether the player sees the city, and no large badge there.</summary>
    bool CanShowTip => CityPages.IsCityInView && !HasLargeBadge;

    bool HasLargeBadge => LargeBadgeSelector.Find(World) is { LargeBadgeCount: > 0 };

    protected override void OnCreated()
    {
        base.OnCreated();
        // restart the delay before the next tip when the player taps something or moves the camera
        listeners.Add<OnTap>(_ => ResetIdleTimer());
        listeners.Add<OnCameraMove>(_ => ResetIdleTimer());
        listeners.Add<TriggerOpenPopup>(_ => ShowOrHideTip());
    }

    protected override void OnStarted() => idleTimeSeconds = Settings.idleTimeSeconds;

    protected override void OnTutorialChanged() => ShowOrHideTip();

    protected override void CheckPage(TriggerChangePage change) => ShowOrHideTip();

    void ShowOrHideTip() => UpdateNotificationState();

    protected override void OnStep()
    {
        if (IsVisiting)
            return;

        base.OnStep();

        // hide the tip when something else needs the player's attention
        var mustHideTip = isActive && !CanShowTip;
        if (mustHideTip)
            ShowOrHideTip();
    }

    protected override void SetActive(bool isOn)
    {
        if (!IsVisiting)
            base.SetActive(isOn);
    }

    protected override bool CanCheckIdleTime() => !IsVisiting && base.CanCheckIdleTime() && HelperCity.IsCityIdle;

    /// <summary>Returns whether a tip should be visible now.</summary>
    protected override bool CheckActiveNotification()
    {
        if (IsVisiting || !Settings.enable)
            return false;

        var hasWaitedLongEnough = !checkIdleTime || HasIdleTimeBeenCompleted();
        return hasWaitedLongEnough && HelperCity.IsCityIdle && CanShowTip && base.CheckActiveNotification();
    }

    /// <summary>Adds the tips of all features to the city's page.</summary>
    public static void Build(SceneObject page) => page.AddChild("tips").Add<CityBuildingTipsNotificationTriggerComponent>(trigger =>
    {
        var definitions = ImplementationFinder.CreateAll<ICityTipDefinition>().OrderBy(static definition => definition.TipOrder);
        trigger.checkIdleTime = true;
        trigger.tipComponents = [.. definitions.Select(definition => definition.CreateTip(trigger.Object.AddChild(definition.GetType().Name)))];
    });
}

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

    bool HasLargeBadge => LargeBadgeSelector.Find(World) is { LargeBadgeCount: > 0 };

    protected override void OnCreated()
    {
        base.OnCreated();
        // restart the delay before the next tip when the player taps something or moves the camera
        listeners.Add<OnTap>(_ => ResetIdleTimer()).Add<OnCameraMove>(_ => ResetIdleTimer()).Add<TriggerOpenPopup>(_ => UpdateNotificationState());
    }

    protected override void OnStarted() => idleTimeSeconds = Settings.idleTimeSeconds;

    protected override void OnTutorialChanged() => UpdateNotificationState();

    protected override void CheckPage(TriggerChangePage change) => UpdateNotificationState();

    protected override void OnStep()
    {
        if (IsVisiting)
            return;

        base.OnStep();
        if (isActive && (HasLargeBadge || !CityPages.IsCityInView))
            UpdateNotificationState();
    }

    protected override void SetActive(bool isOn)
    {
        if (!IsVisiting)
            base.SetActive(isOn);
    }

    protected override bool CanCheckIdleTime() => !IsVisiting && base.CanCheckIdleTime() && HelperCity.IsCityIdle;

    protected override bool CheckActiveNotification() =>
        !IsVisiting && Settings.enable && (!checkIdleTime || HasIdleTimeBeenCompleted()) && HelperCity.IsCityIdle
        && CityPages.IsCityInView && !HasLargeBadge && base.CheckActiveNotification();

    public static void Build(SceneObject page) => page.AddChild("tips").Add<CityBuildingTipsNotificationTriggerComponent>(trigger =>
    {
        trigger.checkIdleTime = true;
        trigger.tipComponents = [.. ImplementationFinder.CreateAll<ICityTipDefinition>().OrderBy(static tip => tip.TipOrder)
            .Select(tip => tip.CreateTip(trigger.Object.AddChild(tip.GetType().Name)))];
    });
}

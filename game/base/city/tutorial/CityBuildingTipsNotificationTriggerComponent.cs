namespace Vantor;

/// <summary>A tip on the city's page. Implementations lie in the folder of their feature and are found automatically.</summary>
public interface ICityTip
{
    /// <summary>The tip with the lowest number comes first.</summary>
    int Order { get; }

    TipComponent Build(SceneObject owner);
}

/// <summary>Shows a tip if the player is in the city and hasn't done anything for a while. No tips are shown while a building has a large badge.</summary>
public class CityBuildingTipsNotificationTriggerComponent : TipsNotificationTriggerComponent
{
    static bool IsVisiting => DataContainers.Get<RuntimeVisitCityScriptable>().Data.isVisiting;

    bool IsCalled => CityBadgeManager.Find(World) is { LargeBadgeCount: > 0 };

    // taps and camera movements restart the waiting time
    protected override void OnCreated()
    {
        base.OnCreated();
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
        if (isActive && (IsCalled || !CityPages.IsCityInView))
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
        && CityPages.IsCityInView && !IsCalled && base.CheckActiveNotification();

    public static void Build(SceneObject page) => page.Child("tips").Add<CityBuildingTipsNotificationTriggerComponent>(trigger =>
    {
        trigger.checkIdleTime = true;
        trigger.tipComponents = [.. Kinds.CreateAll<ICityTip>().OrderBy(static tip => tip.Order)
            .Select(tip => tip.Build(trigger.Object.Child(tip.GetType().Name)))];
    });
}

namespace Vantor;

/// <summary>A tip on the city's page. It lies in the folder of its feature, and is found by itself.</summary>
public interface ICityTip
{
    /// <summary>The lowest comes first.</summary>
    int Order { get; }

    TipComponent Build(SceneObject owner);
}

/// <summary>Shows somebody who stands about in his town what there is to do. Badges come first.</summary>
public class CityBuildingTipsNotificationTriggerComponent : TipsNotificationTriggerComponent
{
    static bool IsVisiting => Containers.Get<RuntimeVisitCityScriptable>().Data.isVisiting;

    bool IsCalled => CityCalls.Of(World) is { Count: > 0 };

    // whoever taps or looks around doesn't hesitate
    protected override void OnCreated()
    {
        base.OnCreated();
        listeners.Add<OnTap>(_ => ResetIdleTimer()).Add<OnCameraMove>(_ => ResetIdleTimer()).Add<TriggerOpenPopup>(_ => UpdateNotificationState());
    }

    protected override void OnStarted() => idleTimeSeconds = Settings.idleTimeSeconds;

    protected override void OnLessonChange() => UpdateNotificationState();

    protected override void CheckPage(TriggerChangePage change) => UpdateNotificationState();

    protected override void OnStep()
    {
        if (IsVisiting)
            return;
        base.OnStep();
        if (isActive && (IsCalled || !CityPages.IsInView))
            UpdateNotificationState();
    }

    protected override void SetActive(bool isOn)
    {
        if (!IsVisiting)
            base.SetActive(isOn);
    }

    protected override bool CanCheckIdleTime() => !IsVisiting && base.CanCheckIdleTime() && HelperCity.IsCityFree;

    protected override bool CheckActiveNotification() => !IsVisiting && Settings.enable && (!checkIdleTime || HasIdleTimeBeenCompleted()) && HelperCity.IsCityFree
        && CityPages.IsInView && !IsCalled && base.CheckActiveNotification();

    public static void Build(SceneObject page) => page.Child("tips").Add<CityBuildingTipsNotificationTriggerComponent>(trigger =>
    {
        trigger.checkIdleTime = true;
        trigger.tipComponents = [.. Kinds.Make<ICityTip>().OrderBy(static tip => tip.Order).Select(tip => tip.Build(trigger.Object.Child(tip.GetType().Name)))];
    });
}

namespace Vantor.Analytics;

/// <summary>Reports when the game loses and regains the focus, and when it ends. Each of these events is sent at most once per second.</summary>
public class StatusTrackingManager : Component
{
    const float EVENT_WAIT_TIME_IN_SECONDS = 1;

    readonly Listeners listeners = new();
    readonly Dictionary<SessionEventTrackingType, double> lastEventTimes = [];

    protected override void OnStarted() => listeners
        .Add<WillQuitGame>(_ => TriggerEvent(SessionEventTrackingType.Quit))
        .Add<OnGameEnd>(_ => TriggerEvent(SessionEventTrackingType.Quit));

    protected override void OnDestroyed() => listeners.RemoveAll();

    protected override void OnFocus(bool hasFocus) => TriggerEvent(hasFocus ? SessionEventTrackingType.Resume : SessionEventTrackingType.Pause);

    /// <summary>Sends an event, unless one of the same type was sent within the last second.</summary>
    void TriggerEvent(SessionEventTrackingType type)
    {
        var now = World.Time.ScaledSeconds;
        var wasSentRecently = lastEventTimes.TryGetValue(type, out var lastTime) && now - lastTime < EVENT_WAIT_TIME_IN_SECONDS;
        if (wasSentRecently)
            return;

        lastEventTimes[type] = now;
        EventManager.Instance.QueueEventUntilThereIsListener(new OnSessionStateChanged(type));
    }
}

namespace Vantor.Analytics;

/// <summary>Base class for reporters. Each reporter sends the game events of one feature to analytics, and lies in the folder of that feature.</summary>
public abstract class AnalyticsReporter
{
    readonly Listeners listeners = new();

    /// <summary>Called when reporting starts. An override calls <see cref="AddEventReport"/> for each type of event that it reports.</summary>
    protected abstract void SubscribeToEvents();

    public void StartReporting() => SubscribeToEvents();

    public void StopReporting() => listeners.RemoveAll();

    /// <summary>
    /// Calls the report action whenever this type of event is sent. Errors of the action are only logged, so that the feature still works.
    /// </summary>
    protected void AddEventReport<T>(Action<T> report) where T : GameEvent => listeners.Add<T>(gameEvent =>
    {
        try
        {
            report(gameEvent);
        }
        catch (Exception failure)
        {
            Log.Exception(failure, $"analytics of {typeof(T).Name}");
        }
    });

    protected static void Report(AnalyticsData analyticsData, AnalyticsScope scope = AnalyticsScope.ALWAYS_SEND) =>
        Send(new TriggerAnalytics(scope, analyticsData));

    protected static void Report(IEnumerable<AnalyticsData> events)
    {
        foreach (var analyticsData in events)
            Report(analyticsData);
    }
}

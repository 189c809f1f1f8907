namespace Vantor.Analytics;

/// <summary>What a feature tells the analytics of itself. It lies in the feature's folder and says which event gives which record.</summary>
public abstract class AnalyticsReporter
{
    readonly Listeners listeners = new();

    protected abstract void Subscribe();

    public void Start() => Subscribe();

    public void Stop() => listeners.RemoveAll();

    /// <summary>A record that can't be built is left out; the feature that sent the event never notices.</summary>
    protected void On<T>(Action<T> report) where T : GameEvent => listeners.Add<T>(fact =>
    {
        try
        {
            report(fact);
        }
        catch (Exception failure)
        {
            Log.Exception(failure, $"analytics of {typeof(T).Name}");
        }
    });

    protected static void Tell(AnalyticsData record, AnalyticsScope scope = AnalyticsScope.ALWAYS_SEND) => Send(new TriggerAnalytics(scope, record));

    protected static void Tell(IEnumerable<AnalyticsData> records)
    {
        foreach (var record in records)
            Tell(record);
    }
}

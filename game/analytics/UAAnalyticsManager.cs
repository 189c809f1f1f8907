namespace Vantor.Analytics;

/// <summary>Counts events that advertising partners use to rate new players, and reports when a count reaches a certain value.</summary>
public class UAAnalyticsManager : Component
{
    const string EVENT_COUNTS_KEY = "ua_event_counts";
    const string UA_EVENT_FORMAT = "ua_{1}_{0}";

    readonly Listeners listeners = new();
    Dictionary<string, int> eventCounts = [];

    protected override void OnCreated() => eventCounts = PlayerPrefs.GetObject<Dictionary<string, int>>(EVENT_COUNTS_KEY, []);

    protected override void OnEnabled() => listeners.Add<TriggerAnalytics>(OnTriggerAnalytics);

    protected override void OnDisabled() => listeners.RemoveAll();

    void OnTriggerAnalytics(TriggerAnalytics command)
    {
        if (command.scope == AnalyticsScope.UA
            || GameData.Get<SettingsUAAnalyticsScriptable>().Data.GetCandidateUAEvents(command.analyticsData.eventName) is not { } candidates)
            return;

        var data = command.analyticsData.GetMergedData();
        foreach (var candidate in candidates)
            if (candidate.CheckConditions(data))
            {
                var count = eventCounts[candidate.id] = eventCounts.GetValueOrDefault(candidate.id) + 1;
                PlayerPrefs.SetObject(EVENT_COUNTS_KEY, eventCounts);
                if (candidate.counts.Contains(count))
                    Send(new TriggerAnalytics(AnalyticsScope.UA, new(string.Format(CultureInfo.InvariantCulture, UA_EVENT_FORMAT, candidate.id, count))));
            }
    }
}

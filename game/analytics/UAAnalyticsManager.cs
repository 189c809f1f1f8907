namespace Vantor.Analytics;

/// <summary>Counts events that advertising partners use to rate new players, and reports when a count reaches a certain value.</summary>
public class UAAnalyticsManager : Component
{
    const string EVENT_COUNTS_KEY = "ua_event_counts";
    const string UA_EVENT_FORMAT = "ua_{1}_{0}";

    readonly Listeners listeners = new();

    /// <summary>How often each counted event has happened, by its id.</summary>
    Dictionary<string, int> eventCounts = [];

    protected override void OnCreated() => eventCounts = PlayerPrefs.GetObject<Dictionary<string, int>>(EVENT_COUNTS_KEY, []);

    protected override void OnEnabled() => listeners.Add<TriggerAnalytics>(OnTriggerAnalytics);

    protected override void OnDisabled() => listeners.RemoveAll();

    /// <summary>Counts an analytics event if the settings ask for that.</summary>
    void OnTriggerAnalytics(TriggerAnalytics command)
    {
        // the reports that this component itself sends aren't counted
        var isOwnReport = command.scope == AnalyticsScope.UA;
        if (isOwnReport)
            return;

        var countedEvents = GameData.Get<SettingsUAAnalyticsScriptable>().Data.GetCandidateUAEvents(command.analyticsData.eventName);
        if (countedEvents is null)
            return;

        var data = command.analyticsData.GetMergedData();
        foreach (var countedEvent in countedEvents)
        {
            var fulfilsConditions = countedEvent.CheckConditions(data);
            if (fulfilsConditions)
                CountEvent(countedEvent);
        }
    }

    /// <summary>Counts one more event, and reports the new count if it is one of those in the settings.</summary>
    void CountEvent(UAAnalyticsUAEventData countedEvent)
    {
        var newCount = IncreaseCount(countedEvent.id);
        if (countedEvent.counts.Contains(newCount))
            ReportCount(countedEvent.id, newCount);
    }

    /// <summary>Stores the new count on the device, and returns it.</summary>
    int IncreaseCount(string eventId)
    {
        var count = eventCounts.GetValueOrDefault(eventId) + 1;
        eventCounts[eventId] = count;
        PlayerPrefs.SetObject(EVENT_COUNTS_KEY, eventCounts);
        return count;
    }

    static void ReportCount(string eventId, int count)
    {
        var reportName = string.Format(CultureInfo.InvariantCulture, UA_EVENT_FORMAT, eventId, count);
        Send(new TriggerAnalytics(AnalyticsScope.UA, new(reportName)));
    }
}

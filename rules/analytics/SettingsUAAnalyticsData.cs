namespace Vantor.SettingsData;

/// <summary>The game events that are also reported to the advertising networks through which players found the game.</summary>
public class SettingsUAAnalyticsData : BaseData
{
    public List<UAAnalyticsGameEventData> gameEvents = [];

    Dictionary<string, List<UAAnalyticsUAEventData>>? eventsDictionary;

    /// <summary>Returns the reports that can be sent for a game event, or null if this event is never reported.</summary>
    public List<UAAnalyticsUAEventData>? GetCandidateUAEvents(string eventName)
    {
        eventsDictionary ??= gameEvents.ToDictionary(static gameEvent => gameEvent.id, static gameEvent => gameEvent.uaEvents);
        return eventsDictionary.GetValueOrDefault(eventName);
    }
}

/// <summary>A game event, found by its name, and the reports that are sent for it.</summary>
public class UAAnalyticsGameEventData
{
    public string id = "";
    public List<UAAnalyticsUAEventData> uaEvents = [];
}

public class UAAnalyticsUAEventData
{
    public string id = "";

    /// <summary>The occurrences that are reported. For example, 1 and 5 report the event when it happens for the first and the fifth time.</summary>
    public List<int> counts = [];
    public List<UAAnalyticsCondition> conditions = [];

    public bool CheckConditions(IReadOnlyDictionary<string, string?> data) => conditions.TrueForAll(condition => condition.Check(data));
}

/// <summary>A condition for a report: one of the event's parameters must have this value.</summary>
public class UAAnalyticsCondition
{
    public string parameter = "";
    public string value = "";

    public bool Check(IReadOnlyDictionary<string, string?> data) => data.TryGetValue(parameter, out var found) && found == value;
}

public class SettingsUAAnalyticsScriptable() : SettingsSectionScriptable<SettingsUAAnalyticsData>("UAAnalyticsConfig");

namespace Vantor.SettingsData;

/// <summary>Which of the game's events count for the advertisers who brought the player.</summary>
public class SettingsUAAnalyticsData : BaseData
{
    public List<UAAnalyticsGameEventData> gameEvents = [];

    Dictionary<string, List<UAAnalyticsUAEventData>>? eventsDictionary;

    public List<UAAnalyticsUAEventData>? GetCandidateUAEvents(string eventName) =>
        (eventsDictionary ??= gameEvents.ToDictionary(static watched => watched.id, static watched => watched.uaEvents)).GetValueOrDefault(eventName);
}

/// <summary>A game event, by name, and what is reported of it.</summary>
public class UAAnalyticsGameEventData
{
    public string id = "";
    public List<UAAnalyticsUAEventData> uaEvents = [];
}

public class UAAnalyticsUAEventData
{
    public string id = "";

    /// <summary>The occurrences that are reported.</summary>
    public List<int> counts = [];
    public List<UAAnalyticsCondition> conditions = [];

    public bool CheckConditions(IReadOnlyDictionary<string, string?> data) => conditions.TrueForAll(condition => condition.Check(data));
}

/// <summary>A parameter of the event that must have a value.</summary>
public class UAAnalyticsCondition
{
    public string parameter = "";
    public string value = "";

    public bool Check(IReadOnlyDictionary<string, string?> data) => data.TryGetValue(parameter, out var found) && found == value;
}

public class SettingsUAAnalyticsScriptable() : SettingsSectionScriptable<SettingsUAAnalyticsData>("UAAnalyticsConfig");

namespace Vantor.RuntimeData;

/// <summary>What makes the items of a collection or category turn up more often.</summary>
public class DropRateBuffData
{
    public ScoutType scoutType;

    /// <summary>The collection or category.</summary>
    public string scoutConfigId = "";
    public float multiplier;
    public DateTime? endDateTime;

    /// <summary>Also in its last moment.</summary>
    public bool IsActive(DateTime now) => endDateTime >= now;

    public bool IsFor(ScoutType type, string id) => scoutType == type && scoutConfigId == id;
}

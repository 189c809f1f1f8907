namespace Vantor.RuntimeData;

/// <summary>The effect of a scout: the items of a collection or category appear more often for some time.</summary>
public class DropRateBuffData
{
    public ScoutType scoutType;

    /// <summary>The id of the collection, or the name of the category, whose items appear more often.</summary>
    public string scoutConfigId = "";
    public float multiplier;
    public DateTime? endDateTime;

    /// <summary>Returns true if the scout's effect hasn't ended yet.</summary>
    public bool IsActive(DateTime now) => endDateTime >= now;

    public bool AppliesTo(ScoutType type, string id) => scoutType == type && scoutConfigId == id;
}

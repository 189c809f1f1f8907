namespace Vantor.RuntimeData;

/// <summary>Since when a group or product of the store shows, and when it went.</summary>
public class StoreAvailabilityData
{
    public string entryId = "";
    public DateTime? startedDate;
    public DateTime? endDate;
    public bool isScheduledReset;

    public void Reset() => (startedDate, endDate, isScheduledReset) = (null, null, false);
}

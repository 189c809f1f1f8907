namespace Vantor.RuntimeData;

/// <summary>When a group or product of the store became available, and when it disappeared again.</summary>
public class StoreAvailabilityData
{
    public string entryId = "";
    public DateTime? startedDate;
    public DateTime? endDate;
    public bool isScheduledReset;

    public void Reset() => (startedDate, endDate, isScheduledReset) = (null, null, false);
}

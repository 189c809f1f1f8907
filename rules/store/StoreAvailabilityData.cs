namespace Vantor.RuntimeData;

/// <summary>When a group or product of the store became available, and when it disappeared again.</summary>
public class StoreAvailabilityData
{
    public string entryId = "";
    public DateTime? startedDate;
    public DateTime? endDate;

    /// <summary>True from the moment when a reset is scheduled until it is done, which is a second later.</summary>
    public bool isScheduledReset;

    public void Reset()
    {
        startedDate = null;
        endDate = null;
        isScheduledReset = false;
    }
}

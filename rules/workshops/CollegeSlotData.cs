namespace Vantor.RuntimeData;

/// <summary>One place of the college, with the item that is appraised there.</summary>
public class CollegeSlotData
{
    public int slotNumber;
    public SlotType slotType;
    public RuntimeItemData? item;
    public DateTime endTime;

    /// <summary>Minutes that one ad takes off the wait.</summary>
    public float adHurryReductionTime;

    /// <summary>How often a replica was appraised again.</summary>
    public int retries;
    public AppraisalResultData? appraisalResult;
}

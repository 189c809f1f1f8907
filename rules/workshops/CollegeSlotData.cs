namespace Vantor.RuntimeData;

/// <summary>One place of the college, with the item that is appraised there.</summary>
public class CollegeSlotData : WorkshopSlotData
{
    /// <summary>How often a replica was appraised again.</summary>
    public int retries;

    /// <summary>Known from the start, and shown at the end.</summary>
    public AppraisalResultData? appraisalResult;

    public override void UpdateValues(WorkshopSlotData newer)
    {
        base.UpdateValues(newer);
        if (newer is not CollegeSlotData college)
            return;
        slotType = college.slotType;
        retries = college.retries;
        appraisalResult = college.appraisalResult;
    }
}

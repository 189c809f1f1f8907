namespace Vantor.RuntimeData;

/// <summary>One slot of the college, with the item that is appraised in it.</summary>
public class CollegeSlotData : WorkshopSlotData
{
    /// <summary>How often the item was appraised again because it was a replica.</summary>
    public int retries;

    /// <summary>The result of the appraisal. The server sends it at the start, but the player sees it only at the end.</summary>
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

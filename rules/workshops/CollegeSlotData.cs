namespace Vantor.RuntimeData;

/// <summary>One slot of the college, with the item that is appraised in it.</summary>
public class CollegeSlotData : WorkshopSlotData
{
    /// <summary>How often the player has paid to appraise the item again after it turned out to be a replica.</summary>
    public int retries;

    /// <summary>The result of the appraisal. The client gets it at the start, but shows it to the player only at the end.</summary>
    public AppraisalResultData? appraisalResult;

    public override void UpdateValues(WorkshopSlotData newData)
    {
        base.UpdateValues(newData);
        if (newData is not CollegeSlotData college)
            return;

        slotType = college.slotType;
        retries = college.retries;
        appraisalResult = college.appraisalResult;
    }
}

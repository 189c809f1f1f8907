namespace Vantor.RuntimeData;

/// <summary>The player's college, where items are appraised.</summary>
public class PlayerCollegeData : PlayerWorkshopData<CollegeSlotData>
{
    /// <summary>The factor for the duration of appraisals. It depends on the building's level.</summary>
    [JsonIgnore]
    public float timeBenefit = 1;

    /// <summary>The number of the slot whose appraisal the player is currently looking at.</summary>
    [JsonIgnore]
    public int selectedSlotNumber;

    [JsonIgnore] public CollegeSlotData? selectedSlot => GetSlot(selectedSlotNumber);

    /// <param name="timeBenefit">The new factor for the duration of appraisals, in percent.</param>
    public void SetBenefits(float timeBenefit) => this.timeBenefit = timeBenefit / 100;

    public void SetSelectedSlotNumber(int slotNumber) => selectedSlotNumber = slotNumber;
}

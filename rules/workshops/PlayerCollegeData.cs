namespace Vantor.RuntimeData;

/// <summary>The player's college, where items are appraised.</summary>
public class PlayerCollegeData : PlayerWorkshopData<CollegeSlotData>
{
    /// <summary>The factor for the duration of appraisals.</summary>
    [JsonIgnore] public float timeBenefit = 1;

    /// <summary>The number of the slot whose result the player is looking at.</summary>
    [JsonIgnore] public int selectedSlotNumber;

    [JsonIgnore] public CollegeSlotData? selectedSlot => GetSlot(selectedSlotNumber);

    /// <param name="timeBenefit">The factor in percent.</param>
    public void SetBenefits(float timeBenefit) => this.timeBenefit = timeBenefit / 100;

    public void SetSelectedSlotNumber(int slotNumber) => selectedSlotNumber = slotNumber;
}

namespace Vantor.RuntimeData;

/// <summary>The player's college.</summary>
public class PlayerCollegeData : PlayerWorkshopData<CollegeSlotData>
{
    /// <summary>The share of the usual time that it needs.</summary>
    [JsonIgnore] public float timeBenefit = 1;

    /// <summary>The place whose result is being revealed.</summary>
    [JsonIgnore] public int selectedSlotNumber;

    [JsonIgnore] public CollegeSlotData? selectedSlot => GetSlot(selectedSlotNumber);

    /// <param name="timeBenefit">In percent.</param>
    public void SetBenefits(float timeBenefit) => this.timeBenefit = timeBenefit / 100;

    public void SetSelectedSlotNumber(int slotNumber) => selectedSlotNumber = slotNumber;
}

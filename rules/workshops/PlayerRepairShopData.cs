namespace Vantor.RuntimeData;

/// <summary>The player's repair shop.</summary>
public class PlayerRepairShopData : PlayerWorkshopData<RepairShopSlotData>
{
    /// <summary>The share of the usual time that it needs, and what it makes of each chance of success.</summary>
    [JsonIgnore] public float timeBenefit = 1, droprateBenefit = 1;

    /// <summary>The place for which a chance is chosen, or whose result is shown.</summary>
    [JsonIgnore] public RepairShopSlotData? slotSelected;

    /// <summary>Both in percent.</summary>
    public void SetBenefits(float timeBenefit, float droprateBenefit)
    {
        this.timeBenefit = timeBenefit / 100;
        this.droprateBenefit = droprateBenefit / 100;
    }

    /// <param name="slotType">NONE for any.</param>
    public RepairShopSlotData? GetSlotData(int slotNumber, SlotType slotType = SlotType.NONE) =>
        slots.Find(slot => slot.slotNumber == slotNumber && (slotType == SlotType.NONE || slot.slotType == slotType));

    public void SetSelectedSlot(int slotNumber, SlotType slotType = SlotType.NONE) => slotSelected = GetSlotData(slotNumber, slotType);

    /// <summary>As the server lists them.</summary>
    protected override IEnumerable<RepairShopSlotData> Arrange(List<RepairShopSlotData> slots) => slots;
}

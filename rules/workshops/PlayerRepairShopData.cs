namespace Vantor.RuntimeData;

/// <summary>The player's repair shop.</summary>
public class PlayerRepairShopData : PlayerWorkshopData<RepairShopSlotData>
{
    /// <summary>The factors for the duration of repairs and for their probability of success.</summary>
    [JsonIgnore] public float timeBenefit = 1, droprateBenefit = 1;

    /// <summary>The slot for which the player chooses a probability of success, or whose result is shown.</summary>
    [JsonIgnore] public RepairShopSlotData? slotSelected;

    /// <summary>Sets both factors. They are given in percent.</summary>
    public void SetBenefits(float timeBenefit, float droprateBenefit)
    {
        this.timeBenefit = timeBenefit / 100;
        this.droprateBenefit = droprateBenefit / 100;
    }

    /// <param name="slotType">The type that the slot must have. NONE allows any type.</param>
    public RepairShopSlotData? GetSlotData(int slotNumber, SlotType slotType = SlotType.NONE) =>
        slots.Find(slot => slot.slotNumber == slotNumber && (slotType == SlotType.NONE || slot.slotType == slotType));

    public void SetSelectedSlot(int slotNumber, SlotType slotType = SlotType.NONE) => slotSelected = GetSlotData(slotNumber, slotType);

    /// <summary>Keeps the order in which the server lists the slots.</summary>
    protected override IEnumerable<RepairShopSlotData> SortSlots(List<RepairShopSlotData> slots) => slots;
}

namespace Vantor.RuntimeData;

/// <summary>The player's repair shop, where broken items are repaired.</summary>
public class PlayerRepairShopData : PlayerWorkshopData<RepairShopSlotData>
{
    /// <summary>The factor for the duration of repairs. It depends on the building's level.</summary>
    [JsonIgnore]
    public float timeBenefit = 1;

    /// <summary>The factor for the probability that a repair succeeds. It depends on the building's level.</summary>
    [JsonIgnore]
    public float droprateBenefit = 1;

    /// <summary>The slot in which the player is starting a repair or looking at the result of one.</summary>
    [JsonIgnore]
    public RepairShopSlotData? slotSelected;

    /// <summary>Sets the factors for the duration of repairs and for their probability of success. They are given in percent.</summary>
    public void SetBenefits(float timeBenefit, float droprateBenefit)
    {
        this.timeBenefit = timeBenefit / 100;
        this.droprateBenefit = droprateBenefit / 100;
    }

    /// <summary>Returns the slot with this number, or null if there is none.</summary>
    /// <param name="slotType">The type that the slot must have. NONE allows any type.</param>
    public RepairShopSlotData? GetSlotData(int slotNumber, SlotType slotType = SlotType.NONE)
    {
        if (slotType == SlotType.NONE)
            return GetSlot(slotNumber);
        return slots.Find(slot => slot.slotNumber == slotNumber && slot.slotType == slotType);
    }

    public void SetSelectedSlot(int slotNumber, SlotType slotType = SlotType.NONE) => slotSelected = GetSlotData(slotNumber, slotType);

    /// <summary>Returns the slots in the order in which the server lists them.</summary>
    protected override IEnumerable<RepairShopSlotData> SortSlots(List<RepairShopSlotData> slots) => slots;
}

namespace Vantor.RuntimeData;

/// <summary>The player's vehicle hall for one kind of vehicle, such as aircraft.</summary>
public class RuntimeAssembleData : SlotDataManager
{
    public string playerBuildingId = "";
    public int boughtSlots;
    public List<AssembleSlot>? slots = [];

    /// <summary>The number of the slot that the player has selected, or -1 for none.</summary>
    [JsonIgnore]
    public int currentSelectedSlot = -1;

    /// <summary>True if there is no vehicle frame in any slot.</summary>
    [JsonIgnore]
    public bool IsEmpty => slots is not null && !HasAnyItem();

    /// <summary>Copies the values from newer data of the server. The selected slot doesn't change.</summary>
    public void UpdateValues(RuntimeAssembleData newData, DatabaseItemsScriptable items)
    {
        playerBuildingId = newData.playerBuildingId;
        boughtSlots = newData.boughtSlots;
        slots = newData.slots;
        slots?.ForEach(slot => slot.AdjustItemReference(items));
    }

    public AssembleSlot? GetCurrentSlotData() => slots?.Find(slot => slot.slotNumber == currentSelectedSlot);

    public int GetAvailableSlots() => slots?.Count(static slot => !slot.HasItem()) ?? 0;

    public override bool HasEmptySlot() => GetAvailableSlots() > 0;

    public override bool HasAnyItem() => slots?.Exists(static slot => slot.HasItem()) == true;
}

namespace Vantor.RuntimeData;

/// <summary>The player's workshop for one kind of vehicle.</summary>
public class RuntimeAssembleData : SlotDataManager
{
    public string playerBuildingId = "";
    public int boughtSlots;
    public List<AssembleSlot>? slots = [];

    /// <summary>The number of the place that the player works at; -1 for none.</summary>
    [JsonIgnore] public int currentSelectedSlot = -1;

    /// <summary>No frame stands in any place.</summary>
    [JsonIgnore] public bool IsEmpty => slots is not null && !HasAnyItem();

    /// <summary>Takes over what the server tells; the place at which the player works stays.</summary>
    public void UpdateValues(RuntimeAssembleData newer, DatabaseItemsScriptable items)
    {
        playerBuildingId = newer.playerBuildingId;
        boughtSlots = newer.boughtSlots;
        slots = newer.slots;
        slots?.ForEach(slot => slot.AdjustItemReference(items));
    }

    public AssembleSlot? GetCurrentSlotData() => slots?.Find(slot => slot.slotNumber == currentSelectedSlot);

    public int GetAvailableSlots() => slots?.Count(static slot => !slot.HasItem()) ?? 0;

    public override bool HasEmptySlot() => GetAvailableSlots() > 0;

    public override bool HasAnyItem() => slots?.Exists(static slot => slot.HasItem()) == true;
}

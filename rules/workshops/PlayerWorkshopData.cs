namespace Vantor.RuntimeData;

/// <summary>Base class for the data of a player's workshop, in which items are processed in slots.</summary>
public abstract class PlayerWorkshopData<T> : SlotDataManager where T : WorkshopSlotData
{
    public string playerBuildingId = "";
    public int size;
    public List<T> slots = [];
    public int boughtSlots;

    public override bool HasEmptySlot() => slots.Exists(static slot => !slot.HasItem());

    public override bool HasAnyItem() => slots.Exists(static slot => slot.HasItem());

    public bool HasCompletedItem(DateTime now) => slots.Exists(slot => slot.IsReady(now));

    public int GetAmountAvailableSlots() => slots.Count(static slot => !slot.HasItem());

    public int GetAmountRentedSlots() => slots.Count(static slot => slot.slotType == SlotType.RENTAL);

    public T? GetSlot(int slotNumber) => slots.Find(slot => slot.slotNumber == slotNumber);

    /// <summary>Copies the values from newer data of the server. Fields that only the client uses don't change.</summary>
    public void UpdateValues(PlayerWorkshopData<T> newData, DatabaseItemsScriptable items)
    {
        playerBuildingId = newData.playerBuildingId;
        size = newData.size;
        boughtSlots = newData.boughtSlots;
        slots = [.. SortSlots(newData.slots)];
        slots.ForEach(slot => LinkItemToSettings(slot, items));
    }

    /// <summary>Returns the slots in the order in which the client shows them.</summary>
    protected virtual IEnumerable<T> SortSlots(List<T> slots) => slots.OrderBy(static slot => slot.slotNumber);

    /// <summary>Updates one slot or, if it is new, adds it. Returns the object that is now in the list.</summary>
    public T UpdateSlot(T newSlot, DatabaseItemsScriptable items)
    {
        var knownSlot = GetSlot(newSlot.slotNumber);
        if (knownSlot is null)
            slots.Add(newSlot);
        else
            knownSlot.UpdateValues(newSlot);

        var slot = knownSlot ?? newSlot;
        LinkItemToSettings(slot, items);
        return slot;
    }

    static void LinkItemToSettings(T slot, DatabaseItemsScriptable items)
    {
        if (slot.item is not null)
            items.LinkItemToSettings(slot.item);
    }
}

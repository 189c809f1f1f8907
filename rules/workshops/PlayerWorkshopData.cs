namespace Vantor.RuntimeData;

/// <summary>A player's workshop as the server tells it.</summary>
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

    /// <summary>Takes over a whole record; what is known only here stays.</summary>
    public void UpdateValues(PlayerWorkshopData<T> newer, DatabaseItemsScriptable items)
    {
        playerBuildingId = newer.playerBuildingId;
        size = newer.size;
        boughtSlots = newer.boughtSlots;
        slots = [.. Arrange(newer.slots)];
        slots.ForEach(slot => Link(slot, items));
    }

    /// <summary>The order in which the places stand in their room.</summary>
    protected virtual IEnumerable<T> Arrange(List<T> slots) => slots.OrderBy(static slot => slot.slotNumber);

    /// <summary>Takes over one place, and returns the one that is kept.</summary>
    public T UpdateSlot(T newer, DatabaseItemsScriptable items)
    {
        var slot = GetSlot(newer.slotNumber);
        if (slot is null)
            slots.Add(slot = newer);
        else
            slot.UpdateValues(newer);
        Link(slot, items);
        return slot;
    }

    static void Link(T slot, DatabaseItemsScriptable items)
    {
        if (slot.item is not null)
            items.AdjustItemReference(slot.item);
    }
}

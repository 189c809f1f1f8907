namespace Vantor.League;

/// <summary>A slot into which the player drops an item in order to show it on one of the five plinths.</summary>
public sealed class SlotLeague : Component
{
    public SlotDropItem slotDropItem = null!;

    Action<int, RuntimeItemData> callbackRemovedItemSlot = null!;

    /// <param name="onDropped">Called when the player drops an item on the slot. Returns false to refuse the item.</param>
    public void Fill(SlotLeagueData data, Func<SlotLeague, ItemCell, bool> onDropped, Action<int, RuntimeItemData> onRemoved)
    {
        callbackRemovedItemSlot = onRemoved;
        slotDropItem.InitializeSlot(data.slotNumber, (_, cell) => Task.FromResult(onDropped(this, cell)),
            canDragBack: false, showRemoveButton: true, canExchange: true);
        slotDropItem.SetExtraCallbacks(callbackOnItemChangeSlot: null, OnItemRemovedSlot);
        slotDropItem.UpdateItemCell(data.item);
    }

    /// <summary>Called when the player takes the item out of the slot, or replaces it by another one. Empties the slot, and reports the removed item.</summary>
    void OnItemRemovedSlot(SlotDropItem slot)
    {
        // a new item isn't in the slot yet
        var removedItem = GetItem();
        if (removedItem is null)
            return;

        slot.SetSlotEmpty(destroyItem: true);
        callbackRemovedItemSlot(slot.slotNumber, removedItem);
    }

    public RuntimeItemData? GetItem() => slotDropItem.GetItemCell()?.runtimeItemData;
}

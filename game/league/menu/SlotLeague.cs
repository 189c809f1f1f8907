namespace Vantor.League;

/// <summary>The place on one plinth. It takes a find that its page accepts; a second one of the same kind makes it shake.</summary>
public sealed class SlotLeague : Component
{
    public SlotDropItem slotDropItem = null!;

    Action<int, RuntimeItemData> callbackRemovedItemSlot = null!;

    /// <param name="accepts">Told the slot and the find that is dropped there.</param>
    public void Fill(SlotLeagueData data, Func<SlotLeague, ItemCell, bool> accepts, Action<int, RuntimeItemData> removed)
    {
        callbackRemovedItemSlot = removed;
        slotDropItem.InitializeSlot(data.slotNumber, (_, cell) => Task.FromResult(accepts(this, cell)), canDragBack: false, showRemoveButton: true, canExchange: true);
        slotDropItem.SetExtraCallbacks(null, OnItemRemovedSlot);
        slotDropItem.UpdateItemCell(data.item);
    }

    void OnItemRemovedSlot(SlotDropItem slot)
    {
        if (slot.GetItemCell()?.runtimeItemData is not { } item)
            return;
        slot.SetSlotEmpty(destroyItem: true);
        callbackRemovedItemSlot(slot.slotNumber, item);
    }

    public RuntimeItemData? GetItem() => slotDropItem.GetItemCell()?.runtimeItemData;
}

namespace Vantor.League;

/// <summary>The drop slot of a plinth. It shakes if the player drops an item of a type that is already shown.</summary>
public sealed class SlotLeague : Component
{
    public SlotDropItem slotDropItem = null!;

    Action<int, RuntimeItemData> callbackRemovedItemSlot = null!;

    /// <param name="accepts">Decides whether the item can be put into the slot.</param>
    public void Fill(SlotLeagueData data, Func<SlotLeague, ItemCell, bool> accepts, Action<int, RuntimeItemData> removed)
    {
        callbackRemovedItemSlot = removed;
        slotDropItem.InitializeSlot(data.slotNumber,
            (_, cell) => Task.FromResult(accepts(this, cell)), canDragBack: false, showRemoveButton: true, canExchange: true);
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

namespace Vantor;

/// <summary>Points at the next useful step in a room with slots: a finished item, a free slot for an item from the storage, or else the exit.</summary>
public sealed class RoomNextStepTip : INextStepTip
{
    public TargetObjectSettingsData[]? Find()
    {
        // the room may have popups of its own, which hide the exit
        if (DataContainers.Get<RuntimePagesScriptable>().Data.HasPopupOpen || World.Current.Scenes.Find<ItemSlotsMenu>() is not { } room
            || IdleTip.FindLeaveButton() is null || IdleTip.FindEnterButton() is not null)
            return null;
        if (WorkshopTutorialScripts.FindFinishedItem() is { } ready)
            return [GloveFactory.PointAt(new LocalTarget { target = ready })];
        var find = new InventoryTarget
        {
            forceOpenInventory = true,
            skipCollectionItems = room.buildingType is BuildingType.DISMANTLE,
            filter = room.buildingType is BuildingType.PAWNSHOP ? SpareItems.IsSpare : null,
        };
        if (room.GetEmptySlot() is { } place && find.CanGetTarget())
            return GloveFactory.DragTo(find, place.Object);
        find.Release();
        // an item may be finished before the player leaves
        return [GloveFactory.PointAt(new LocalTarget { find = static () => WorkshopTutorialScripts.FindFinishedItem() ?? IdleTip.FindLeaveButton() })];
    }
}

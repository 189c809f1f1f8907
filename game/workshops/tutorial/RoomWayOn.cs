namespace Vantor;

/// <summary>Points at the next useful step in a room with slots: a finished item, a free slot for an item from the storage, or else the exit.</summary>
public sealed class RoomWayOn : IWayOn
{
    public TargetObjectSettingsData[]? Find()
    {
        // the room may have popups of its own, which hide the exit
        if (Containers.Get<RuntimePagesScriptable>().Data.HasPopupOpen || World.Current.Scenes.Find<PlacesMenu>() is not { } room || WayOnTip.FindDoor() is null || WayOnTip.FindButton() is not null)
            return null;
        if (WorkshopScripts.FindReady() is { } ready)
            return [Glove.On(new LocalTarget { target = ready })];
        var find = new InventoryTarget { forceOpenInventory = true, spareOnly = room.buildingType is BuildingType.DISMANTLE, fits = room.buildingType is BuildingType.PAWNSHOP ? SpareFinds.IsSpare : null };
        if (room.GetEmptySlot() is { } place && find.CanGetTarget())
            return Glove.Carry(find, place.Object);
        find.Release();
        // an item may be finished before the player leaves
        return [Glove.On(new LocalTarget { find = static () => WorkshopScripts.FindReady() ?? WayOnTip.FindDoor() })];
    }
}

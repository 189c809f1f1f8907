namespace Vantor;

/// <summary>In a room with places for finds: what is done is opened, what lies in the drawer goes to a free place, and then there is only the door.</summary>
public sealed class RoomWayOn : IWayOn
{
    public TargetObjectSettingsData[]? Find()
    {
        // a room has windows of its own, too
        if (Containers.Get<RuntimePagesScriptable>().Data.HasPopupOpen || World.Current.Scenes.Find<PlacesMenu>() is not { } room || WayOnTip.FindDoor() is null || WayOnTip.FindButton() is not null)
            return null;
        if (WorkshopScripts.FindReady() is { } ready)
            return [Glove.On(new LocalTarget { target = ready })];
        var find = new InventoryTarget { forceOpenInventory = true, spareOnly = room.buildingType is BuildingType.DISMANTLE, fits = room.buildingType is BuildingType.PAWNSHOP ? SpareFinds.IsSpare : null };
        if (room.GetEmptySlot() is { } place && find.CanGetTarget())
            return Glove.Carry(find, place.Object);
        find.Release();
        // something may be done before he goes
        return [Glove.On(new LocalTarget { find = static () => WorkshopScripts.FindReady() ?? WayOnTip.FindDoor() })];
    }
}

namespace Vantor.Server;

/// <summary>The rooms of a player's gallery. What stands in them is nowhere else.</summary>
[PlayerRecord("PlayerGallery")]
public sealed class PlayerGallery
{
    public List<GalleryRoomData> rooms = [];

    /// <summary>The gallery in its building, counted. The first room is everybody's from the start.</summary>
    public GalleryData Open(Player player, BuildingSaveData? building, Settings settings)
    {
        var rules = settings.Get<SettingsGalleryScriptable>().Data;
        foreach (var room in rules.rooms)
            if (!rooms.Exists(one => one.roomNumber == room.roomNumber))
                rooms.Add(new() { roomNumber = room.roomNumber, bought = room.roomNumber == 1 });
        var gallery = new GalleryData
        {
            userId = player.Id,
            playerBuildingId = building?.playerBuildingId ?? "",
            userName = player.Info.username,
            rooms = rooms,
        };
        gallery.SetBenefits(building?.GetBuildingData()?.GetBenefitValue(building.minorLevel, BenefitType.NW) ?? 0);
        gallery.Link(rules, settings.Get<DatabaseItemsScriptable>());
        gallery.CalculateTotalNetworth();
        rooms.ForEach(static room => room.roomNetworth = room.lastCalculatedNetworth);
        return gallery;
    }

    public long Count(Player player, Settings settings) =>
        rooms.Exists(static room => room.itemsData.Count > 0) ? Open(player, player.LinkCity(settings).GetBuildingSaveData(BuildingType.GALLERY), settings).lastCalculatedTotalNetworth : 0;
}

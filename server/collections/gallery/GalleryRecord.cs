namespace Vantor.Server;

/// <summary>The rooms of a player's gallery. Items in these rooms are no longer in the storage.</summary>
[PlayerRecord("PlayerGallery")]
public sealed class GalleryRecord
{
    public List<GalleryRoomData> rooms = [];

    /// <summary>Returns the gallery with its current net worth. Adds missing rooms; every player owns the first room from the start.</summary>
    public GalleryData GetGalleryWithNetWorth(Player player, BuildingSaveData? building, Settings settings)
    {
        var rules = settings.Get<SettingsGalleryScriptable>().Data;
        foreach (var room in rules.rooms)
            if (!rooms.Exists(one => one.roomNumber == room.roomNumber))
                rooms.Add(new() { roomNumber = room.roomNumber, bought = room.roomNumber == 1 });
        var gallery = new GalleryData
        {
            userId = player.Id,
            playerBuildingId = building?.playerBuildingId ?? "",
            userName = player.Profile.username,
            rooms = rooms,
        };
        gallery.SetBenefits(building?.GetBuildingData()?.GetBenefitValue(building.minorLevel, BenefitType.NW) ?? 0);
        gallery.LinkToSettings(rules, settings.Get<DatabaseItemsScriptable>());
        gallery.CalculateTotalNetworth();
        rooms.ForEach(static room => room.roomNetworth = room.lastCalculatedNetworth);
        return gallery;
    }

    public long CalculateGalleryNetWorth(Player player, Settings settings) =>
        rooms.Exists(static room => room.itemsData.Count > 0)
            ? GetGalleryWithNetWorth(player, player.AssignSettingsToCity(settings).GetBuildingSaveData(BuildingType.GALLERY),
                settings).lastCalculatedTotalNetworth : 0;
}

namespace Vantor.Server;

/// <summary>The rooms of a player's gallery. Items in these rooms are no longer in the storage.</summary>
[PlayerRecord("PlayerGallery")]
public sealed class GalleryRecord
{
    public List<GalleryRoomData> rooms = [];

    /// <summary>Returns the gallery with its current net worth. Adds missing rooms; every player owns the first room from the start.</summary>
    /// <param name="building">The gallery's building, whose level raises the net worth; null if the player has none.</param>
    public GalleryData GetGalleryWithNetworth(Player player, BuildingSaveData? building, Settings settings)
    {
        var gallerySettings = settings.Get<SettingsGalleryScriptable>().Data;
        AddMissingRooms(gallerySettings);

        var gallery = new GalleryData
        {
            userId = player.Id,
            playerBuildingId = building?.playerBuildingId ?? "",
            userName = player.Profile.username,
            rooms = rooms,
        };
        var netWorthPercentage = building?.GetBuildingData()?.GetBenefitValue(building.minorLevel, BenefitType.NW) ?? 0;
        gallery.SetBenefits(netWorthPercentage);
        gallery.LinkToSettings(gallerySettings, settings.Get<DatabaseItemsScriptable>());

        // also calculates the net worth of each room
        gallery.CalculateTotalNetworth();
        foreach (var room in rooms)
            room.roomNetworth = room.lastCalculatedNetworth;
        return gallery;
    }

    void AddMissingRooms(SettingsGalleryData gallerySettings)
    {
        foreach (var roomSettings in gallerySettings.rooms)
            if (!rooms.Exists(room => room.roomNumber == roomSettings.roomNumber))
                rooms.Add(new() { roomNumber = roomSettings.roomNumber, bought = roomSettings.roomNumber == 1 });
    }

    public long CalculateGalleryNetworth(Player player, Settings settings)
    {
        var isEmpty = rooms.TrueForAll(static room => room.itemsData.Count == 0);
        if (isEmpty)
            return 0;

        var building = player.GetCityWithSettings(settings).GetBuildingSaveData(BuildingType.GALLERY);
        return GetGalleryWithNetworth(player, building, settings).lastCalculatedTotalNetworth;
    }
}

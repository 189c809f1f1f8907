namespace Vantor.RuntimeData;

/// <summary>A player's gallery, with its rooms and their items.</summary>
public class GalleryData
{
    public const string GALLERY_SCENARIO_ID = "Gallery_Scenario";

    public string userId = "";

    /// <summary>The id of the building that contains the gallery.</summary>
    public string playerBuildingId = "";
    public string userName = "";
    public List<GalleryRoomData> rooms = [];

    /// <summary>The net worth of another player's gallery, as the server has calculated it for the visitor.</summary>
    public long visitedGalleryNetworth;
    public GalleryType galleryType;
    [JsonIgnore] public long lastCalculatedTotalNetworth;
    [JsonIgnore] public long lastSavedNetworth;
    [JsonIgnore] public bool hasLiked;
    [JsonIgnore] public int likesCount;

    /// <summary>The number of the room that the player is in.</summary>
    [JsonIgnore]
    public int currentRoomNumber;

    /// <summary>The factor by which the gallery's building raises the net worth of all items in it.</summary>
    public float nwBenefit { get; set; } = 1;

    /// <summary>The settings from which the net worth is calculated.</summary>
    [JsonIgnore]
    public SettingsGalleryData? settings;

    [JsonIgnore] public int ItemsCount => rooms.Sum(static room => room.itemsData.Count);

    [JsonIgnore] public bool IsEmpty => ItemsCount == 0;

    [JsonIgnore] public bool HasSpace => rooms.Exists(static room => room.HasSpace);

    /// <summary>Links the gallery's rooms and items to their settings.</summary>
    public void LinkToSettings(SettingsGalleryData gallerySettings, DatabaseItemsScriptable items)
    {
        FillReferencesOnItemsData(items);
        FillReferencesOnRoomsData(gallerySettings);
    }

    public void FillReferencesOnItemsData(DatabaseItemsScriptable items)
    {
        foreach (var room in rooms)
            items.AdjustItemsReferences(room.itemsData.Select(static item => item.itemData));
    }

    /// <summary>Links the gallery's rooms to their settings and to this gallery.</summary>
    public void FillReferencesOnRoomsData(SettingsGalleryData gallerySettings)
    {
        settings = gallerySettings;
        foreach (var room in rooms)
        {
            room.roomConfig = gallerySettings.GetRoom(room.roomNumber);
            room.galleryData = this;
        }
    }

    /// <summary>Calculates the net worth of all items in the gallery, and remembers it.</summary>
    public long CalculateTotalNetworth()
    {
        lastCalculatedTotalNetworth = rooms.Sum(static room => room.CalculateNetworth());
        return lastCalculatedTotalNetworth;
    }

    /// <summary>Updates the remembered net worth of the gallery. During a visit to another player, the server's value is used, if there is one.</summary>
    public void UpdateNetworth()
    {
        var hasServerValue = galleryType == GalleryType.Visit && visitedGalleryNetworth != 0;
        if (hasServerValue)
            lastCalculatedTotalNetworth = visitedGalleryNetworth;
        else
            CalculateTotalNetworth();
        SaveNetworth();
    }

    public void SaveNetworth() => lastSavedNetworth = lastCalculatedTotalNetworth;

    public long GetLastCalculatedTotalNetworth() => lastCalculatedTotalNetworth;

    public long GetLastSavedNetworth() => lastSavedNetworth;

    public void SetLastCalculateTotalNetworth(long networth) => lastCalculatedTotalNetworth = networth;

    /// <param name="benefit">The percentage by which the net worth of items in the gallery is multiplied.
    /// It depends on the level of the gallery's building.</param>
    public void SetBenefits(float benefit) => nwBenefit = benefit / 100;

    public GalleryRoomData? GetRoom(int roomNumber) => rooms.Find(room => room.roomNumber == roomNumber);

    public GalleryRoomData? GetCurrentRoom() => GetRoom(currentRoomNumber);

    /// <summary>Returns the rooms that the player can enter.
    /// If the gallery belongs to another player, first removes all rooms from <see cref="rooms"/> that the other player hasn't bought.</summary>
    public List<GalleryRoomData> GetVisibleRooms()
    {
        if (galleryType == GalleryType.Visit)
            rooms.RemoveAll(static room => !room.bought);
        return rooms;
    }

    /// <summary>Checks whether an item can be shown in a gallery. Vehicles and their frames can't.</summary>
    public static bool IsItemAllowed(RuntimeItemData item) => item.GetFrameType() == FrameType.NONE;

    public bool HasLiked() => hasLiked;

    public int GetLikesCount() => likesCount;

    public string GetGalleryScenarioId() => GALLERY_SCENARIO_ID;
}

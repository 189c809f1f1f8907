namespace Vantor.RuntimeData;

/// <summary>A player's gallery with what is shown in it.</summary>
public class GalleryData
{
    public const string GALLERY_SCENARIO_ID = "Gallery_Scenario";

    public string userId = "";

    /// <summary>The building in which it is.</summary>
    public string playerBuildingId = "";
    public string userName = "";
    public List<GalleryRoomData> rooms = [];

    /// <summary>What the server counts for a visitor.</summary>
    public long visitedGalleryNetworth;
    public GalleryType galleryType;
    [JsonIgnore] public long lastCalculatedTotalNetworth;
    [JsonIgnore] public long lastSavedNetworth;
    [JsonIgnore] public bool hasLiked;
    [JsonIgnore] public int likesCount;

    /// <summary>The room in which the player is.</summary>
    [JsonIgnore] public int currentRoomNumber;

    /// <summary>The building's factor on all net worth.</summary>
    public float nwBenefit { get; set; } = 1;

    /// <summary>By which it counts.</summary>
    [JsonIgnore] public SettingsGalleryData? settings;

    [JsonIgnore] public int ItemsCount => rooms.Sum(static room => room.itemsData.Count);

    [JsonIgnore] public bool IsEmpty => ItemsCount == 0;

    [JsonIgnore] public bool HasSpace => rooms.Exists(static room => room.HasSpace);

    /// <summary>Links rooms and items to their settings.</summary>
    public void Link(SettingsGalleryData rules, DatabaseItemsScriptable items)
    {
        FillReferencesOnItemsData(items);
        FillReferencesOnRoomsData(rules);
    }

    public void FillReferencesOnItemsData(DatabaseItemsScriptable items) =>
        rooms.ForEach(room => items.AdjustItemsReferences(room.itemsData.Select(static item => item.itemData)));

    public void FillReferencesOnRoomsData(SettingsGalleryData rules)
    {
        settings = rules;
        foreach (var room in rooms)
        {
            room.roomConfig = rules.GetRoom(room.roomNumber);
            room.galleryData = this;
        }
    }

    public long CalculateTotalNetworth() => lastCalculatedTotalNetworth = rooms.Sum(static room => room.CalculateNetworth());

    /// <summary>Counts what is shown; for another player's gallery the server may have said it.</summary>
    public void UpdateNetworth()
    {
        if (galleryType == GalleryType.Visit && visitedGalleryNetworth != 0)
            lastCalculatedTotalNetworth = visitedGalleryNetworth;
        else
            CalculateTotalNetworth();
        SaveNetworth();
    }

    public void SaveNetworth() => lastSavedNetworth = lastCalculatedTotalNetworth;

    public long GetLastCalculatedTotalNetworth() => lastCalculatedTotalNetworth;

    public long GetLastSavedNetworth() => lastSavedNetworth;

    public void SetLastCalculateTotalNetworth(long networth) => lastCalculatedTotalNetworth = networth;

    /// <param name="benefit">In percent.</param>
    public void SetBenefits(float benefit) => nwBenefit = benefit / 100;

    public GalleryRoomData? GetRoom(int roomNumber) => rooms.Find(room => room.roomNumber == roomNumber);

    public GalleryRoomData? GetCurrentRoom() => GetRoom(currentRoomNumber);

    /// <summary>Visitors see only what was bought; the rest is gone for them.</summary>
    public List<GalleryRoomData> GetVisibleRooms()
    {
        if (galleryType == GalleryType.Visit)
            rooms.RemoveAll(static room => !room.bought);
        return rooms;
    }

    /// <summary>Frames are no exhibits.</summary>
    public static bool IsItemAllowed(RuntimeItemData item) => item.GetFrameType() == FrameType.NONE;

    public bool HasLiked() => hasLiked;

    public int GetLikesCount() => likesCount;

    public string GetGalleryScenarioId() => GALLERY_SCENARIO_ID;
}

namespace Vantor.RuntimeData;

/// <summary>A player's gallery with what is shown in it.</summary>
public class GalleryData
{
    public string userId = "";

    /// <summary>The building in which it is.</summary>
    public string playerBuildingId = "";
    public string userName = "";
    public List<GalleryRoomData> rooms = [];

    /// <summary>What the server counts for a visitor.</summary>
    public long visitedGalleryNetworth;
    public GalleryType galleryType;
    public long lastCalculatedTotalNetworth;
    public long lastSavedNetworth;
    public bool hasLiked;
    public int likesCount;

    /// <summary>The room in which the player is.</summary>
    public int currentRoomNumber;

    /// <summary>The building's factor on all net worth.</summary>
    public float nwBenefit { get; set; } = 1;
}

public class GalleryRoomData
{
    public int roomNumber;
    public bool bought;
    public List<GalleryItemData> itemsData = [];
    public long lastCalculatedNetworth;

    /// <summary>As the server counts it.</summary>
    public long roomNetworth;
}

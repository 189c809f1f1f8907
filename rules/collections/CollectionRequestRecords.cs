namespace Vantor;

/// <summary>Names a building of the player, whose inside is asked for or changed.</summary>
public class BuildingInsideRequest
{
    public string playerBuildingId = "";
}

/// <summary>Names one collection.</summary>
public class CollectionRequest : BuildingInsideRequest
{
    public string collectionId = "";
}

/// <summary>Puts an item of the storage into a slot.</summary>
public sealed class AddCollectionItemRequest : CollectionRequest
{
    public int slotNumber;
}

public sealed class CollectMilestoneRequest
{
    public string milestoneId = "";
}

/// <summary>Names a room of the gallery.</summary>
public class GalleryRoomRequest : BuildingInsideRequest
{
    public int roomNumber;
}

/// <summary>All that stands in a room from now on.</summary>
public sealed class UpdateGalleryRequest : GalleryRoomRequest
{
    public List<GalleryItemRequest> itemsData = [];
}

public sealed class GalleryItemRequest
{
    public string itemId = "";
    public RuntimeItemData? itemData;
    [JsonConverter(typeof(PlaceConverter))] public Vector3 itemPosition;

    /// <summary>Degrees about the upright axis.</summary>
    public float itemRotation;
}

/// <summary>Whose gallery is asked for; anybody's without an id.</summary>
public sealed class OthersGalleryRequest
{
    public string playerId = "";

    /// <summary>The visitor only arrives in the town, and asks whether there is anything to see: no visit yet.</summary>
    public bool isArrival;
}

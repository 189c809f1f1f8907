namespace Vantor;

/// <summary>Base class for requests about the items or jobs in one of the player's buildings.</summary>
public class BuildingInteriorRequestBase
{
    public string playerBuildingId = "";
}

/// <summary>Base class for requests about one collection.</summary>
public class RequestWithCollectionId : BuildingInteriorRequestBase
{
    public string collectionId = "";
}

/// <summary>Moves an item from the player's inventory to a slot of a collection.</summary>
public sealed class AddCollectionItemRequest : RequestWithCollectionId
{
    public int slotNumber;
}

public sealed class CollectCatalogRewardRequest
{
    public string milestoneId = "";
}

/// <summary>Base class for requests about a room of the gallery.</summary>
public class RequestWithGalleryRoom : BuildingInteriorRequestBase
{
    public int roomNumber;
}

/// <summary>Replaces all items in a room of the gallery.</summary>
public sealed class UpdateGalleryRoomRequest : RequestWithGalleryRoom
{
    public List<GalleryItemRequest> itemsData = [];
}

public sealed class GalleryItemRequest
{
    public string itemId = "";
    public RuntimeItemData? itemData;
    [JsonConverter(typeof(Vector3Converter))] public Vector3 itemPosition;

    /// <summary>The rotation around the vertical axis, in degrees.</summary>
    public float itemRotation;
}

/// <summary>Requests the gallery of another player. Without an id, the server returns several random galleries.</summary>
public sealed class VisitGalleryRequest
{
    public string playerId = "";

    /// <summary>True if the player has arrived in another player's city, but hasn't opened the gallery.
    /// The client then only checks whether the gallery is empty, so the request doesn't count as a visit to the gallery.</summary>
    public bool isArrival;
}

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

    /// <summary>True if the request doesn't count as a visit to the gallery. This is the case when the player arrives in the other player's city, because the
    /// client then only checks whether there is a gallery, and when the player enters the gallery again before the journey to the next city.</summary>
    public bool isUncounted;
}

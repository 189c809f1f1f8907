namespace Vantor;

/// <summary>Refers to one of the player's buildings, to read or change what is in it.</summary>
public class BuildingInteriorRequest
{
    public string playerBuildingId = "";
}

/// <summary>Refers to a collection.</summary>
public class CollectionRequest : BuildingInteriorRequest
{
    public string collectionId = "";
}

/// <summary>Moves an item from the player's inventory to a slot of a collection.</summary>
public sealed class AddCollectionItemRequest : CollectionRequest
{
    public int slotNumber;
}

public sealed class CollectMilestoneRequest
{
    public string milestoneId = "";
}

/// <summary>Refers to a room of the gallery.</summary>
public class GalleryRoomRequest : BuildingInteriorRequest
{
    public int roomNumber;
}

/// <summary>Replaces all items in a room of the gallery.</summary>
public sealed class UpdateGalleryRequest : GalleryRoomRequest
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

/// <summary>Requests the gallery of another player. Without an id, the server chooses the player.</summary>
public sealed class VisitGalleryRequest
{
    public string playerId = "";

    /// <summary>True if the player has only arrived in the city, and the client checks whether the gallery is empty. This doesn't count as a visit.</summary>
    public bool isArrival;
}

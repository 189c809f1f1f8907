namespace Vantor;

/// <summary>An item at its place in a room.</summary>
public class GalleryItemData
{
    public RuntimeItemData itemData = new();
    [JsonConverter(typeof(PlaceConverter))] public Vector3 itemPosition;

    /// <summary>Degrees about the upright axis.</summary>
    public float itemRotation;
}

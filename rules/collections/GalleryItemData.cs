namespace Vantor;

/// <summary>An item in a gallery room, and its position.</summary>
public class GalleryItemData
{
    public RuntimeItemData itemData = new();
    [JsonConverter(typeof(Vector3Converter))] public Vector3 itemPosition;

    /// <summary>The rotation around the vertical axis, in degrees.</summary>
    public float itemRotation;
}

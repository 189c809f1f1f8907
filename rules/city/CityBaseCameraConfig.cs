namespace Vantor.SettingsData;

/// <summary>The limits of a camera over the city.</summary>
public class CityBaseCameraConfig
{
    public float defaultRotationY;
    public float defaultRotationX;
    public Vector2 minMaxYRotation;
    public Vector2 minMaxXRotation;

    /// <summary>The near end and the far end.</summary>
    public Vector2 minMaxZoom;

    /// <summary>A player's level and the zoom with which it begins; between the two levels the zoom lies between.</summary>
    public Vector2 defaultZoomLevelMin = new(1, -6);
    public Vector2 defaultZoomLevelMax = new(40, -6);
}

/// <summary>The limits of the camera over the map.</summary>
public class MapBaseCameraConfig : CityBaseCameraConfig
{
    public Vector3 centerBoundLimit;
    public Vector3 sizeBoundLimit;

    /// <summary>The size of the pins at both ends of the zoom.</summary>
    public Vector2 minMaxSizePin;
}

namespace Vantor.SettingsData;

/// <summary>The rotation and zoom limits of the camera in the city.</summary>
public class CityBaseCameraConfig
{
    public float defaultRotationY;
    public float defaultRotationX;
    public Vector2 minMaxYRotation;
    public Vector2 minMaxXRotation;

    /// <summary>The zoom values for the closest view (X) and the farthest view (Y).</summary>
    public Vector2 minMaxZoom;

    /// <summary>The initial zoom (Y) for players up to a certain level (X).
    /// Above this level, the zoom changes gradually until the level in defaultZoomLevelMax.</summary>
    public Vector2 defaultZoomLevelMin = new(1, -6);
    public Vector2 defaultZoomLevelMax = new(40, -6);
}

/// <summary>The limits of the camera on the map.</summary>
public class MapBaseCameraConfig : CityBaseCameraConfig
{
    public Vector3 centerBoundLimit;
    public Vector3 sizeBoundLimit;

    /// <summary>The size of the pins in the farthest view (X) and in the closest view (Y).</summary>
    public Vector2 minMaxSizePin;
}

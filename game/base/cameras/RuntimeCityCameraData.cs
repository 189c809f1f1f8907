namespace Vantor.RuntimeData;

/// <summary>What the camera over the city or the map is doing.</summary>
public class RuntimeCityCameraData
{
    CameraState currentCameraState = CameraState.NONE;
    float currentZoom;

    public CameraState GetCameraState() => currentCameraState;

    public void SetCameraState(CameraState state) => currentCameraState = state;

    /// <summary>The zoom that the camera is heading to.</summary>
    public float GetCurrentZoom() => currentZoom;

    public void SetCurrentZoom(float zoom) => currentZoom = zoom;

    /// <summary>Where the zoom stands between its two ends.</summary>
    public float GetZoomPercentDistance(Vector2 minMaxZoom) => MathF.Abs((currentZoom - minMaxZoom.X) / (minMaxZoom.Y - minMaxZoom.X));
}

public enum CameraState
{
    NULL = -1,
    NONE = 0,
    MOVE = 1,
    ZOOM = 2,
    ROTATE = 3,

    /// <summary>On its way to a place; fingers don't count.</summary>
    TARGET = 4,
}

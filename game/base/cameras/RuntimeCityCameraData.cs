namespace Vantor.RuntimeData;

/// <summary>The state of the camera over the city or the map.</summary>
public class RuntimeCityCameraData
{
    CameraState currentCameraState = CameraState.NONE;
    float currentZoom;

    public CameraState GetCameraState() => currentCameraState;

    public void SetCameraState(CameraState state) => currentCameraState = state;

    /// <summary>Returns the zoom that was last set. The camera may still be moving towards it.</summary>
    public float GetCurrentZoom() => currentZoom;

    public void SetCurrentZoom(float zoom) => currentZoom = zoom;

    /// <summary>Returns where the zoom lies between its limits, from 0 to 1.</summary>
    /// <param name="minMaxZoom">The smallest and the largest zoom.</param>
    public float GetZoomPercentDistance(Vector2 minMaxZoom) => MathF.Abs((currentZoom - minMaxZoom.X) / (minMaxZoom.Y - minMaxZoom.X));
}

public enum CameraState
{
    NULL = -1,
    NONE = 0,
    MOVE = 1,
    ZOOM = 2,
    ROTATE = 3,

    /// <summary>The camera is moving to a position that a game event has set. Touches are ignored meanwhile.</summary>
    TARGET = 4,
}

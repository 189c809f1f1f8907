using static Vantor.UI.UILoadingScreen;

namespace Vantor.Events;

/// <summary>Shows another view, behind a loading overlay.</summary>
/// <param name="transitionTime">Seconds of the blend.</param>
/// <param name="transitionCamera">Blended through on the way.</param>
public record TriggerChangeCamera(
    MyCameraType cameraType,
    LoadingScreenType loadingScreenTransition = LoadingScreenType.FADE_TRANSITION,
    Action? callbackTransition = null,
    float transitionTime = 0.3f,
    VirtualCamera? transitionCamera = null,
    Vector3? offset = null,
    float offsetTransitionDuration = 1) : GameEvent;

public record OnChangeCamera(MyCameraType currentCamera, MyCameraType previousCamera) : GameEvent;

/// <summary>Blends to a second camera; without one, back from it.</summary>
public record TriggerChangeSecondaryVirtualCamera(
    VirtualCamera? secondaryVirtualCamera, Action? callbackTransition = null, float transitionTime = 0, Vector2? screenOffset = null)
    : GameEvent
{
    public TriggerChangeSecondaryVirtualCamera(Action? callbackTransition = null, float transitionTime = 0)
        : this(null, callbackTransition, transitionTime) { }
}

/// <summary>Moves the view to an object; without one, back to where it was.</summary>
public record TriggerCameraFocusPosition(
    SceneObject? focusPosition, Action? callback = null, Vector2? offsetPosition = null, bool imediate = false) : GameEvent;

/// <summary>Zooms in, or back to the zoom held before.</summary>
public record TriggerCameraFocusZoom(float zoomIn = 10, bool returnOriginalZoom = false) : GameEvent;

/// <summary>The player moved the camera of the auction's inspection.</summary>
public record OnCameraMove : GameEvent;

public record TriggerMapGoToCity : GameEvent;

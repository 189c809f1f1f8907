using static Vantor.UI.UILoadingScreen;

namespace Vantor.Events;

/// <summary>Switches to another view, normally behind a loading screen.</summary>
/// <param name="transitionTime">Seconds between the start of the loading screen and the switch.</param>
/// <param name="transitionCamera">A secondary camera that is shown until the switch, or null.</param>
/// <param name="offset">The offset to which the new view's camera moves from its original position, or null if it doesn't move.</param>
public record TriggerChangeCamera(
    MyCameraType cameraType,
    LoadingScreenType loadingScreenTransition = LoadingScreenType.FADE_TRANSITION,
    Action? callbackTransition = null,
    float transitionTime = 0.3f,
    VirtualCamera? transitionCamera = null,
    Vector3? offset = null,
    float offsetTransitionDuration = 1) : GameEvent;

public record OnChangeCamera(MyCameraType currentCamera, MyCameraType previousCamera) : GameEvent;

/// <summary>Moves the view from the main camera to a secondary camera. If the secondary camera is null, the view returns to the main camera.</summary>
/// <param name="callbackTransition">Called after <paramref name="transitionTime"/>, or earlier if another secondary camera is requested.</param>
/// <param name="screenOffset">The position on the screen at which the camera shows its target. (0.5, 0.5) is the middle. Null keeps the position.</param>
public record TriggerChangeSecondaryVirtualCamera(
    VirtualCamera? secondaryVirtualCamera, Action? callbackTransition = null, float transitionTime = 0, Vector2? screenOffset = null)
    : GameEvent
{
    public TriggerChangeSecondaryVirtualCamera(Action? callbackTransition = null, float transitionTime = 0)
        : this(null, callbackTransition, transitionTime) { }
}

/// <summary>Moves the camera to an object. Null moves it back to its previous position.</summary>
/// <param name="offsetPosition">How far beside the object the camera looks, in metres along the x and z axes.</param>
/// <param name="imediate">True moves the camera without an animation.</param>
public record TriggerCameraFocusPosition(SceneObject? focusPosition, Action? callback = null, Vector2? offsetPosition = null,
    bool imediate = false) : GameEvent;

/// <summary>Sets the zoom, or restores the zoom that the player had chosen.</summary>
/// <param name="returnOriginalZoom">True restores the player's zoom and ignores <paramref name="zoomIn"/>.</param>
public record TriggerCameraFocusZoom(float zoomIn = 10, bool returnOriginalZoom = false) : GameEvent;

/// <summary>Sent when the player has moved the camera while inspecting an auction.</summary>
public record OnCameraMove : GameEvent;

public record TriggerMapGoToCity : GameEvent;

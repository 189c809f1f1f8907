namespace Vantor;

/// <summary>Makes an object in the city or on the map react to clicks like a button.</summary>
public class Sprite2DButton : Component
{
    public bool interactable = true;

    /// <summary>The transition that shows and hides the button. Clicks are ignored while it is hidden. Null if no transition hides the button.</summary>
    public BaseTransition? referenceTransition;
    public CallbackList onClick = new();

    /// <summary>Whether clicks only count in certain states of the city's camera, for example not while it moves.</summary>
    public bool checkCityBuildingCameraState;
    public AddressableScriptableReference<RuntimeCameraStateScriptable> runtimeCityCameraStateScriptable = new();

    /// <summary>
    /// If true, the button only reacts while the camera is in unlockInCameraState. If false, it reacts unless the camera is in lockInCameraState.
    /// </summary>
    public bool useUnlock;
    public CameraState lockInCameraState = CameraState.NULL, unlockInCameraState = CameraState.NULL;

    /// <summary>Runs the button's action, unless the button can't be used now.</summary>
    public void OnPointerClick()
    {
        var isHidden = referenceTransition is { hasEntered: false };
        if (!Enabled || !interactable || isHidden)
            return;

        if (!InteractionManager.Instance.IsBlocked(Object) && IsCameraReady())
            onClick.Invoke();
    }

    /// <summary>Returns whether the button reacts to clicks in the current state of the city's camera.</summary>
    bool IsCameraReady()
    {
        if (!checkCityBuildingCameraState)
            return true;

        var state = runtimeCityCameraStateScriptable.Value.Data.GetCameraState();
        var isOnlyOneStateAllowed = useUnlock;
        return isOnlyOneStateAllowed ? state == unlockInCameraState : state != lockInCameraState;
    }
}

namespace Vantor;

/// <summary>An object of the city or the map that can be clicked like a button.</summary>
public class Sprite2DButton : Component
{
    public bool interactable = true;

    /// <summary>Clicks only count while this transition is in its visible state. Null if they always count.</summary>
    public BaseTransition? referenceTransition;
    public CallbackList onClick = new();

    /// <summary>Whether clicks depend on what the city's camera is doing.</summary>
    public bool checkCityBuildingCameraState;
    public AddressableScriptableReference<RuntimeCameraStateScriptable> runtimeCityCameraStateScriptable = new();

    /// <summary>
    /// Whether clicks count only in <see cref="unlockInCameraState"/>. If not, they count in all states except <see cref="lockInCameraState"/>.
    /// </summary>
    public bool useUnlock;
    public CameraState lockInCameraState = CameraState.NULL, unlockInCameraState = CameraState.NULL;

    public void OnPointerClick()
    {
        if (Enabled && interactable && !InteractionManager.Instance.IsBlocked(Object) && referenceTransition is null or { hasEntered: true } && IsCameraReady())
            onClick.Invoke();
    }

    bool IsCameraReady()
    {
        if (!checkCityBuildingCameraState)
            return true;
        var state = runtimeCityCameraStateScriptable.Value.Data.GetCameraState();
        return useUnlock ? state == unlockInCameraState : state != lockInCameraState;
    }
}

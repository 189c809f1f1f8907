namespace Vantor;

/// <summary>Something of the city or the map that can be clicked like a button.</summary>
public class Sprite2DButton : Component
{
    public bool interactable = true;

    /// <summary>Has to be shown for a click to count.</summary>
    public BaseTransition? referenceTransition;
    public CallbackList onClick = new();

    /// <summary>Lets the city's camera decide whether clicks count.</summary>
    public bool checkCityBuildingCameraState;
    public AddressableScriptableReference<RuntimeCameraStateScriptable> runtimeCityCameraStateScriptable = new();

    /// <summary>Clicks count in <see cref="unlockInCameraState"/> alone, instead of in all but <see cref="lockInCameraState"/>.</summary>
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

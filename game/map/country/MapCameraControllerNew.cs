namespace Vantor;

/// <summary>Controls the camera of the world map. The size of the map's pins depends on its zoom.</summary>
public class MapCameraControllerNew : BaseCameraController
{
    public AddressableScriptableReference<RuntimePlayerStatusScriptable> runtimePlayerStatus = new();
    public AddressableScriptableReference<RuntimePlayerMapGameplaysPinsScriptable> runtimeMapScriptable = new();
    public AddressableScriptableReference<SettingsMapGameplayPinsScriptable> settingsMapGameplayPins = new();

    public Vector2 GetMinMaxZoom => minMaxZoom;
    public Vector2 GetMinMaxPinSize { get; private set; }

    protected override void OnCreated()
    {
        var config = settingsMapGameplayPins.Value.Data.mapBaseCameraConfig;
        SetBaseCameraConfig(GetDefaultZoom(config, runtimePlayerStatus.Value.Data.level), config.minMaxZoom,
            new(config.defaultRotationX, config.defaultRotationY), config.minMaxXRotation, config.minMaxYRotation);
        SetBoundBox(config.centerBoundLimit, config.sizeBoundLimit);
        runtimeMapScriptable.Value.Data.SetMapCamera(this);
        GetMinMaxPinSize = config.minMaxSizePin;
    }
}

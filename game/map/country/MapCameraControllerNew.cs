namespace Vantor;

/// <summary>Controls the camera of the world map. The size of the map's pins depends on its zoom.</summary>
public class MapCameraControllerNew : BaseCameraController
{
    public AddressableScriptableReference<RuntimePlayerStatusScriptable> runtimePlayerStatus = new();
    public AddressableScriptableReference<RuntimePlayerMapGameplaysPinsScriptable> runtimeMapScriptable = new();
    public AddressableScriptableReference<SettingsMapGameplayPinsScriptable> settingsMapGameplayPins = new();

    Vector2 minMaxPinSize;

    public Vector2 GetMinMaxZoom => minMaxZoom;

    /// <summary>The scale of the map pins' signs: X while the camera is far away, and Y while it is near.</summary>
    public Vector2 GetMinMaxPinSize => minMaxPinSize;

    protected override void OnCreated()
    {
        var playerStatus = runtimePlayerStatus.Value.Data;
        var mapState = runtimeMapScriptable.Value.Data;
        var mapSettings = settingsMapGameplayPins.Value.Data;

        var config = mapSettings.mapBaseCameraConfig;
        var defaultZoom = GetDefaultZoom(config, playerStatus.level);
        var defaultRotation = new Vector2(config.defaultRotationX, config.defaultRotationY);
        SetBaseCameraConfig(defaultZoom, config.minMaxZoom, defaultRotation, config.minMaxXRotation, config.minMaxYRotation);
        minMaxPinSize = config.minMaxSizePin;

        // the camera can't look at a point outside this area
        SetBoundBox(config.centerBoundLimit, config.sizeBoundLimit);

        // the map pins, whose size depends on the zoom, find the camera there
        mapState.SetMapCamera(this);
    }
}

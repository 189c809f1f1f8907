namespace Vantor;

/// <summary>Controls the camera of the world map. The size of the map's pins depends on its zoom.</summary>
public class MapCameraControllerNew : BaseCameraController
{
    public AddressableScriptableReference<RuntimePlayerStatusScriptable> runtimePlayerStatus = new();
    public AddressableScriptableReference<RuntimePlayerMapGameplaysPinsScriptable> runtimeMapScriptable = new();
    public AddressableScriptableReference<SettingsMapGameplayPinsScriptable> settingsMapGameplayPins = new();

    public Vector2 GetMinMaxZoom => minMaxZoom;

    /// <summary>The scale of the map pins' signs: X while the camera is far away, and Y while it is near.</summary>
    public Vector2 GetMinMaxPinSize { get; private set; }

    protected override void OnCreated()
    {
        var config = settingsMapGameplayPins.Value.Data.mapBaseCameraConfig;
        var playerLevel = runtimePlayerStatus.Value.Data.level;
        var defaultRotation = new Vector2(config.defaultRotationX, config.defaultRotationY);
        SetBaseCameraConfig(GetDefaultZoom(config, playerLevel), config.minMaxZoom, defaultRotation, config.minMaxXRotation, config.minMaxYRotation);

        // the camera can't look at a point outside this area
        SetBoundBox(config.centerBoundLimit, config.sizeBoundLimit);

        // the pins on the map find their camera and the limits of their size here
        runtimeMapScriptable.Value.Data.SetMapCamera(this);
        GetMinMaxPinSize = config.minMaxSizePin;
    }
}

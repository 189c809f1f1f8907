namespace Vantor;

/// <summary>The camera over the city.</summary>
public class CityCameraController : BaseCameraController
{
    public AddressableScriptableReference<RuntimePlayerStatusScriptable> runtimePlayerStatus = new();
    public AddressableScriptableReference<RuntimeCityReferencesScriptable> runtimeCityReferences = new();
    public AddressableScriptableReference<SettingsCityBuildingMapScriptable> settingsCityBuildingMap = new();

    CityBaseCameraConfig Config => settingsCityBuildingMap.Value.Data.cityBaseCameraConfig;

    float DefaultZoom => GetDefaultZoom(Config, runtimePlayerStatus.Value.Data.level);

    protected override void OnCreated() => SetBaseCameraConfig(
        DefaultZoom, Config.minMaxZoom, new(Config.defaultRotationX, Config.defaultRotationY), Config.minMaxXRotation, Config.minMaxYRotation);

    protected override void OnEnabled()
    {
        originalZoomDistance = DefaultZoom;
        base.OnEnabled();
    }

    /// <summary>A building in the player's hand needs the finger.</summary>
    protected override bool CheckStatusCanMoveCamera() =>
        base.CheckStatusCanMoveCamera() && runtimeCityReferences.Value.Data.CityBuildingStatus is not (CityBuildingStatus.TAKING or CityBuildingStatus.MOVING);
}

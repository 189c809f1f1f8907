namespace Vantor;

/// <summary>The camera over the city.</summary>
public class CityCameraController : BaseCameraController
{
    public AddressableScriptableReference<RuntimePlayerStatusScriptable> runtimePlayerStatus = new();
    public AddressableScriptableReference<RuntimeCityReferencesScriptable> runtimeCityReferences = new();
    public AddressableScriptableReference<SettingsCityBuildingMapScriptable> settingsCityBuildingMap = new();

    CityBaseCameraConfig Config => settingsCityBuildingMap.Value.Data.cityBaseCameraConfig;

    /// <summary>Beyond this zoom nothing in the town reaches up to the camera.</summary>
    const float AboveAll = 72;

    /// <summary>The share of the nearest zoom that is kept between roof and camera.</summary>
    const float NearRoof = 0.7f;

    readonly List<Box3> buildings = [];

    /// <summary>The nearest zoom counts from the roof, or it would end inside a tower.</summary>
    protected override float WantedZoom
    {
        get
        {
            var zoom = base.WantedZoom;
            if (zoom > AboveAll)
                return zoom;
            CityRoofs.Collect(buildings);
            return MathF.Max(zoom, CityRoofs.Leave(buildings, new(cameraTarget.Position with { Y = 0.5f }, -cameraTarget.Forward)) + MathF.Min(zoom, minMaxZoom.X * NearRoof));
        }
    }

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

namespace Vantor;

/// <summary>Controls the camera above the city.</summary>
public class CityCameraController : BaseCameraController
{
    public AddressableScriptableReference<RuntimePlayerStatusScriptable> runtimePlayerStatus = new();
    public AddressableScriptableReference<RuntimeCityReferencesScriptable> runtimeCityReferences = new();
    public AddressableScriptableReference<SettingsCityBuildingMapScriptable> settingsCityBuildingMap = new();

    CityBaseCameraConfig Config => settingsCityBuildingMap.Value.Data.cityBaseCameraConfig;

    /// <summary>Zoom distance from which the camera is higher than all buildings.</summary>
    const float ZoomAboveBuildings = 72;

    /// <summary>Distance that the camera keeps from a roof, as a share of the smallest zoom distance.</summary>
    const float RoofDistanceShare = 0.7f;

    readonly List<Box3> buildings = [];

    /// <summary>
    /// The zoom distance that the player has set. Above a building it is measured from the roof, so that the camera doesn't enter the building.
    /// </summary>
    protected override float WantedZoom
    {
        get
        {
            var zoom = base.WantedZoom;
            if (zoom > ZoomAboveBuildings)
                return zoom;
            BuildingBounds.Collect(buildings);
            return MathF.Max(zoom, BuildingBounds.GetExitDistance(buildings, new(cameraTarget.Position with { Y = 0.5f }, -cameraTarget.Forward))
                + MathF.Min(zoom, minMaxZoom.X * RoofDistanceShare));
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

    /// <summary>Returns false while the player drags a building, because the finger then moves the building instead of the camera.</summary>
    protected override bool CheckStatusCanMoveCamera() =>
        base.CheckStatusCanMoveCamera() && runtimeCityReferences.Value.Data.CityBuildingStatus is not (CityBuildingStatus.TAKING or CityBuildingStatus.MOVING);
}

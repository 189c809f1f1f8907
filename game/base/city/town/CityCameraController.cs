namespace Vantor;

/// <summary>Moves the camera above the city as the player drags, zooms and turns the view.</summary>
public class CityCameraController : BaseCameraController
{
    public AddressableScriptableReference<RuntimePlayerStatusScriptable> runtimePlayerStatus = new();
    public AddressableScriptableReference<RuntimeCityReferencesScriptable> runtimeCityReferences = new();
    public AddressableScriptableReference<SettingsCityBuildingMapScriptable> settingsCityBuildingMap = new();

    CityBaseCameraConfig Config => settingsCityBuildingMap.Value.Data.cityBaseCameraConfig;

    /// <summary>The zoom distance from which on the camera is higher than all buildings.</summary>
    const float ZoomAboveBuildings = 72;

    /// <summary>The smallest distance between the camera and a roof, as a fraction of the smallest zoom distance.</summary>
    const float RoofDistanceShare = 0.7f;

    readonly List<Box3> buildings = [];

    /// <summary>
    /// The distance that the camera should have from the point that it looks at. It equals the zoom, but increases if the camera would be inside a building.
    /// </summary>
    protected override float TargetZoom
    {
        get
        {
            var zoom = base.TargetZoom;
            if (zoom > ZoomAboveBuildings)
                return zoom;

            BuildingOcclusionCalculator.CollectBuildingBoxes(buildings);
            return MathF.Max(zoom,
                BuildingOcclusionCalculator.GetDistanceUntilRayLeavesBoxes(buildings, new(cameraTarget.Position with { Y = 0.5f }, -cameraTarget.Forward))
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

    /// <summary>Returns whether a page covers this pixel. The signs above buildings don't count, because the mouse wheel would stop zooming whenever a sign
    /// gets under the pointer.</summary>
    protected override bool IsPointerOverPage(Vector2 pixel) =>
        World.Ui.Input.FindElementAt(pixel) is { } element && element.GetInParents<FloatingSignCanvas>() is null;

    /// <summary>Returns whether the player can move the camera. The states TAKING and MOVING would prevent it, but the game never sets them.</summary>
    protected override bool CheckStatusCanMoveCamera() =>
        base.CheckStatusCanMoveCamera() && runtimeCityReferences.Value.Data.CityBuildingStatus is not (CityBuildingStatus.TAKING or CityBuildingStatus.MOVING);
}

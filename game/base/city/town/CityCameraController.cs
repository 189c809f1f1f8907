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

            // follow the line of sight from the ground back to the camera, and keep the camera above the last roof on it
            BuildingOcclusionCalculator.CollectBuildingBoxes(buildings);
            var lineOfSight = new Ray(cameraTarget.Position with { Y = 0.5f }, -cameraTarget.Forward);
            var distanceToRoof = BuildingOcclusionCalculator.GetDistanceUntilRayLeavesBoxes(buildings, lineOfSight);
            var distanceAboveRoof = MathF.Min(zoom, minMaxZoom.X * RoofDistanceShare);
            return MathF.Max(zoom, distanceToRoof + distanceAboveRoof);
        }
    }

    float DefaultZoom => GetDefaultZoom(Config, runtimePlayerStatus.Value.Data.level);

    protected override void OnCreated()
    {
        var defaultRotation = new Vector2(Config.defaultRotationX, Config.defaultRotationY);
        SetBaseCameraConfig(DefaultZoom, Config.minMaxZoom, defaultRotation, Config.minMaxXRotation, Config.minMaxYRotation);
    }

    protected override void OnEnabled()
    {
        originalZoomDistance = DefaultZoom;
        base.OnEnabled();
    }

    /// <summary>
    /// Returns whether a page covers this pixel. The signs above buildings don't count, because the mouse wheel would stop zooming whenever a sign gets under
    /// the pointer.
    /// </summary>
    protected override bool IsPointerOverPage(Vector2 pixel)
    {
        var element = World.Ui.Input.FindElementAt(pixel);
        return element is not null && element.GetInParents<FloatingSignCanvas>() is null;
    }

    /// <summary>Returns whether the player can move the camera. The states TAKING and MOVING would prevent it, but the game never sets them.</summary>
    protected override bool CheckStatusCanMoveCamera()
    {
        var isBuildingMoved = runtimeCityReferences.Value.Data.CityBuildingStatus is CityBuildingStatus.TAKING or CityBuildingStatus.MOVING;
        return !isBuildingMoved && base.CheckStatusCanMoveCamera();
    }
}

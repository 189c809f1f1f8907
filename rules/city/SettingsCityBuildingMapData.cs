namespace Vantor.SettingsData;

/// <summary>The settings of the camera in the city.</summary>
public class SettingsCityBuildingMapData : BaseData
{
    public CityBaseCameraConfig cityBaseCameraConfig = new();

    /// <summary>Converts a zoom value of the camera to a number from 0 (closest view) to 1 (farthest view).</summary>
    public float GetZoomPercentDistance(float zoom)
    {
        var near = cityBaseCameraConfig.minMaxZoom.X;
        var far = cityBaseCameraConfig.minMaxZoom.Y;
        return MathF.Abs((zoom - near) / (far - near));
    }
}

/// <summary>Contains the camera settings, and the heights of the areas in which buildings react to taps. Settings from the server are ignored.</summary>
public class SettingsCityBuildingMapScriptable() : SettingsSectionScriptable<SettingsCityBuildingMapData>("CityBuildingConfig")
{
    public float defaultBuildingColliderHeight = 8;
    public float defaultDecorationColliderHeight = 3;
    public float defaultStatueColliderHeight = 4;
    public float defaultSSquareColliderHeight = 4;

    /// <summary>The heights of the tap areas for building types that differ from the default.</summary>
    public Dictionary<BuildingType, float> buildingTypeColliderHeight = new()
    {
        [BuildingType.DUMPSTER] = 3,
        [BuildingType.FLEAMARKET] = 5,
        [BuildingType.MAINGALLERY] = 11,
        [BuildingType.CASSINO] = 11,
        [BuildingType.AIRPORT] = 14,
    };

    public override void Initialize(BaseData? serverSettings = null) => base.Initialize();

    public float GetDefaultBuildingColliderByType(BuildingType type) => type switch
    {
        BuildingType.DECORATION => defaultDecorationColliderHeight,
        BuildingType.STATUE => defaultStatueColliderHeight,
        BuildingType.STATUE_SQUARE => defaultSSquareColliderHeight,
        _ => GetBuildingColliderHeight(type),
    };

    public float GetBuildingColliderHeight(BuildingType type) => buildingTypeColliderHeight.GetValueOrDefault(type, defaultBuildingColliderHeight);
}

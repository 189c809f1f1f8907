namespace Vantor.SettingsData;

/// <summary>How the player can look at the city.</summary>
public class SettingsCityBuildingMapData : BaseData
{
    public CityBaseCameraConfig cityBaseCameraConfig = new();

    /// <summary>Where a zoom lies between the limits: 0 at the near end, 1 at the far end.</summary>
    public float GetZoomPercentDistance(float zoom)
    {
        var (near, far) = (cityBaseCameraConfig.minMaxZoom.X, cityBaseCameraConfig.minMaxZoom.Y);
        return MathF.Abs((zoom - near) / (far - near));
    }
}

/// <summary>Also knows how high each kind of building reaches for a finger. It keeps its stored record, whatever the server sends.</summary>
public class SettingsCityBuildingMapScriptable() : SettingsSectionScriptable<SettingsCityBuildingMapData>("CityBuildingConfig")
{
    public float defaultBuildingColliderHeight = 8;
    public float defaultDecorationColliderHeight = 3;
    public float defaultStatueColliderHeight = 4;
    public float defaultSSquareColliderHeight = 4;

    /// <summary>Buildings that are higher or lower than most.</summary>
    public Dictionary<BuildingType, float> buildingTypeColliderHeight = new()
    {
        [BuildingType.DUMPSTER] = 3,
        [BuildingType.FLEAMARKET] = 5,
        [BuildingType.MAINGALLERY] = 11,
        [BuildingType.CASSINO] = 11,
        [BuildingType.AIRPORT] = 14,
    };

    public override void Initialize(BaseData? data = null) => base.Initialize();

    public float GetDefaultBuildingColliderByType(BuildingType type) => type switch
    {
        BuildingType.DECORATION => defaultDecorationColliderHeight,
        BuildingType.STATUE => defaultStatueColliderHeight,
        BuildingType.STATUE_SQUARE => defaultSSquareColliderHeight,
        _ => GetBuildingColliderHeight(type),
    };

    public float GetBuildingColliderHeight(BuildingType type) => buildingTypeColliderHeight.GetValueOrDefault(type, defaultBuildingColliderHeight);
}

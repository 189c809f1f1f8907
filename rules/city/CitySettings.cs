namespace Vantor.SettingsData;

/// <summary>The settings of one lot. The container's id is the lot's id.</summary>
public class SettingsLotScriptable(string id) : SettingsScriptable<LotData>(id);

/// <summary>The settings of one building with all its levels. The container's id is the building's id.</summary>
public class SettingsBuildingPathScriptable(string id) : SettingsScriptable<BuildingPathData>(id);

/// <summary>The settings of one building level. The container's id is the level's id.</summary>
public class SettingsBuildingScriptable(string id) : SettingsScriptable<BuildingData>(id);

public class SettingsCityMaintenanceScriptable() : SettingsSectionScriptable<SettingsMaintenanceData>("CityMaintenanceConfig");

public class SettingsVisitCityScriptable() : SettingsSectionScriptable<SettingsVisitCityData>("VisitConfig");

public class SettingsBuildingMenuUIScriptable() : SettingsSectionScriptable<SettingsBuildingMenuUIData>("BuildingMenuConfig");

public class SettingsExtraFieldBuildingBenefitsScriptable() : SettingsSectionScriptable<ExtraFieldBuildingBenefitsData>("ExtraBenefitsConfig");

public class SettingsDefaultCityVisitScriptable() : SettingsSectionScriptable<DefaultCityVisitData>("DefaultCityVisitConfig");

/// <summary>The settings of the parking spots in the city, and the scale at which each kind of vehicle is shown there.</summary>
public class SettingsCityParkingSpotsScriptable() : SettingsSectionScriptable<CityParkingSpotsData>("CityParkingSpotsConfig")
{
    public Vector3 vehicleItemScale = Vector3.One;
    public Vector3 aircraftItemScale = Vector3.One;
    public Vector3 watercraftItemScale = Vector3.One;

    public Vector3 GetFrameTypeItemScale(FrameType type) => type switch
    {
        FrameType.VEHICLE => vehicleItemScale,
        FrameType.AIRCRAFT => aircraftItemScale,
        FrameType.WATERCRAFT => watercraftItemScale,
        _ => Vector3.Zero,
    };
}

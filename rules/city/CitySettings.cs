namespace Vantor.SettingsData;

/// <summary>One lot, whose id it bears.</summary>
public class SettingsLotScriptable(string id) : SettingsScriptable<LotData>(id);

/// <summary>One building with all levels, whose id it bears.</summary>
public class SettingsBuildingPathScriptable(string id) : SettingsScriptable<BuildingPathData>(id);

/// <summary>One level of a building, whose id it bears.</summary>
public class SettingsBuildingScriptable(string id) : SettingsScriptable<BuildingData>(id);

public class SettingsCityMaintenanceScriptable() : SettingsSectionScriptable<SettingsMaintenanceData>("CityMaintenanceConfig");

public class SettingsVisitCityScriptable() : SettingsSectionScriptable<SettingsVisitCityData>("VisitConfig");

public class SettingsBuildingMenuUIScriptable() : SettingsSectionScriptable<SettingsBuildingMenuUIData>("BuildingMenuConfig");

public class SettingsExtraFieldBuildingBenefitsScriptable() : SettingsSectionScriptable<ExtraFieldBuildingBenefitsData>("ExtraBenefitsConfig");

public class SettingsDefaultCityVisitScriptable() : SettingsSectionScriptable<DefaultCityVisitData>("DefaultCityVisitConfig");

/// <summary>Also knows how large each kind of vehicle is shown.</summary>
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

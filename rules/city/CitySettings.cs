namespace Vantor.SettingsData;

/// <summary>One lot, whose id it bears.</summary>
public class SettingsLotScriptable(string id) : SettingsScriptable<LotData>(id);

/// <summary>One building with all levels, whose id it bears.</summary>
public class SettingsBuildingPathScriptable(string id) : SettingsScriptable<BuildingPathData>(id);

/// <summary>One level of a building, whose id it bears.</summary>
public class SettingsBuildingScriptable(string id) : SettingsScriptable<BuildingData>(id);

public class SettingsCityMaintenanceScriptable() : SettingsSectionScriptable<SettingsMaintenanceData>("CityMaintenanceConfig");

public class SettingsVisitCityScriptable() : SettingsSectionScriptable<SettingsVisitCityData>("VisitConfig");

public class SettingsCityParkingSpotsScriptable() : SettingsSectionScriptable<CityParkingSpotsData>("CityParkingSpotsConfig");

public class SettingsCityBuildingMapScriptable() : SettingsSectionScriptable<SettingsCityBuildingMapData>("CityBuildingConfig")
{
    /// <summary>The stored record serves, whatever the server sends.</summary>
    public override void Initialize(BaseData? data = null) => base.Initialize();
}

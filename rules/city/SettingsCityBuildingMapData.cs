namespace Vantor.SettingsData;

/// <summary>How the city is looked at.</summary>
public class SettingsCityBuildingMapData : BaseData
{
    public CityBaseCameraConfig cityBaseCameraConfig = new();
}

namespace Vantor.SettingsData;

/// <summary>Shown in the city up to a level, after some idle seconds.</summary>
public class CityBuildingTip
{
    public bool enable = true;
    public float idleTimeSeconds = 10;
    public int level = 10;
}

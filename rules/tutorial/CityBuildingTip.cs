namespace Vantor.SettingsData;

/// <summary>Settings for the tip in the city that players see when they do nothing for some seconds. Only players up to the given level see it.</summary>
public class CityBuildingTip
{
    public bool enable = true;
    public float idleTimeSeconds = 10;
    public int level = 10;
}

namespace Vantor.SettingsData;

/// <summary>A tip in the city. It is shown after some seconds without input, to players up to this level.</summary>
public class CityBuildingTip
{
    public bool enable = true;
    public float idleTimeSeconds = 10;
    public int level = 10;
}

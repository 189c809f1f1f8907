namespace Vantor.SettingsData;

/// <summary>An item that is worth points in a season.</summary>
public class RelicItem
{
    public string itemConfigId = "";
    public int points;
}

namespace Vantor.SettingsData;

/// <summary>A relic, which is an item that gives points for the season pass.</summary>
public class RelicItem
{
    public string itemConfigId = "";
    public int points;
}

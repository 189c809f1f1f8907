namespace Vantor.SettingsData;

/// <summary>The prices of entering a Dutch auction. The first one is for the player's first entry.</summary>
public class SettingsDutchData
{
    public List<CostData> prices = [];
}

namespace Vantor.SettingsData;

/// <summary>What to enter a Dutch auction costs, by the number of entries.</summary>
public class SettingsDutchData
{
    public List<CostData> prices = [];
}

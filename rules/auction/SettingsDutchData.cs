namespace Vantor.SettingsData;

/// <summary>The entry prices of a Dutch auction, by the number of entries.</summary>
public class SettingsDutchData
{
    public List<CostData> prices = [];
}

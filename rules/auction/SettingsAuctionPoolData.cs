namespace Vantor.SettingsData;

/// <summary>An item pool, and the probability that an item is drawn from it.</summary>
public class SettingsAuctionPoolData
{
    public int maxItems;
    public string poolConfigId = "";
    public float probability;
}

namespace Vantor.SettingsData;

/// <summary>A pool and how likely an item comes from it.</summary>
public class SettingsAuctionPoolData
{
    public int maxItems;
    public string poolConfigId = "";
    public float probability;
}

namespace Vantor.SettingsData;

/// <summary>How many items are drawn from which pools, from a level on.</summary>
public class SettingsPoolSpawnData
{
    public int minItems;
    public int maxItems;
    public int minLevel;
    public List<SettingsAuctionPoolData> pools = [];
}

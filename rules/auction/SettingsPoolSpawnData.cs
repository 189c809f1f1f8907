namespace Vantor.SettingsData;

/// <summary>How many items are drawn, and from which pools, for players from minLevel on.</summary>
public class SettingsPoolSpawnData
{
    public int minItems;
    public int maxItems;
    public int minLevel;

    /// <summary>The suggested money from minLevel on. If it is 0, the auction's own value is used.</summary>
    public int suggestPrice;
    public int baseExperience;
    public List<SettingsAuctionPoolData> pools = [];
}

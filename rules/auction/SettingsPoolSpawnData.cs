namespace Vantor.SettingsData;

/// <summary>How many items are drawn from which pools, from a level on.</summary>
public class SettingsPoolSpawnData
{
    public int minItems;
    public int maxItems;
    public int minLevel;

    /// <summary>What this step has instead of the auction's own money and experience; 0 where it has the same.</summary>
    public int suggestPrice;
    public int baseExperience;
    public List<SettingsAuctionPoolData> pools = [];
}

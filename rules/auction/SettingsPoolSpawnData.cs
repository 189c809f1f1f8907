namespace Vantor.SettingsData;

/// <summary>How many items are drawn for a storage unit, and from which pools. This is for players from minLevel on.</summary>
public class SettingsPoolSpawnData
{
    public int minItems;
    public int maxItems;
    public int minLevel;

    /// <summary>The money that the game advises players to have for the auction's bidding.
    /// If it is 0, <see cref="SettingsAuctionData.suggestPrice" /> is used.</summary>
    public int suggestPrice;
    public int baseExperience;
    public List<SettingsAuctionPoolData> pools = [];
}

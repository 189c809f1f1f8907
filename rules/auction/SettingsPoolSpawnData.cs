namespace Vantor.SettingsData;

/// <summary>How many items are drawn for a storage unit, and from which pools. This is for players from minLevel on.</summary>
public class SettingsPoolSpawnData
{
    public int minItems;
    public int maxItems;
    public int minLevel;

    /// <summary>The money that a player of this level should bring. If it is 0, the auction's own value is used.</summary>
    public int suggestPrice;
    public int baseExperience;
    public List<SettingsAuctionPoolData> pools = [];
}

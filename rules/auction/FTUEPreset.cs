namespace Vantor.SettingsData;

/// <summary>The fixed bid of one of a new player's auctions.</summary>
public class FTUEPreset
{
    public string auctionId = "";
    public int valueBidFTUE;
}

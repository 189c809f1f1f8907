namespace Vantor.SettingsData;

/// <summary>The bid that a new player must exceed to win one of the first auctions.</summary>
public class FTUEPreset
{
    public string auctionId = "";
    public int valueBidFTUE;
}

namespace Vantor.SettingsData;

/// <summary>The fixed bid for one of the first auctions of a new player.</summary>
public class FTUEPreset
{
    public string auctionId = "";
    public int valueBidFTUE;
}

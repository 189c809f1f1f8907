namespace Vantor.SettingsData;

/// <summary>The highest bid that rivals are expected to make in one of a new player's first two auctions.
/// The tutorial uses it to check whether the player has enough coins. The rivals don't use it.</summary>
public class FTUEPreset
{
    public string auctionId = "";
    public int valueBidFTUE;
}

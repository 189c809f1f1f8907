namespace Vantor.RuntimeData;

/// <summary>The storage units of one auction, which the server has filled with random items.</summary>
public class AuctionUnitsData : GameResponseBase
{
    /// <summary>The id of this auction. The client sends it back with the result.</summary>
    public string playerAuctionId = "";
    public List<AuctionUnitData> units = [];

    /// <summary>How often the player has entered this auction, including this time, and when its cooldown ends.</summary>
    public AuctionData? auctionCooldown;
    public GuessThePriceRewardData? guessThePriceReward;
    public DateTime createdAt;
}

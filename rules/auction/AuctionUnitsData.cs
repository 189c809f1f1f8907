namespace Vantor.RuntimeData;

/// <summary>The lot of one auction, as the server drew it.</summary>
public class AuctionUnitsData : GameResponseBase
{
    /// <summary>Sent back when the auction is finished.</summary>
    public string playerAuctionId = "";
    public List<AuctionUnitData> units = [];

    /// <summary>How much the player has now used the auction.</summary>
    public AuctionData? auctionCooldown;
    public GuessThePriceRewardData? guessThePriceReward;
    public DateTime createdAt;
}

namespace Vantor.RuntimeData;

/// <summary>The storage units of one auction, as the server has drawn them.</summary>
public class AuctionUnitsData : GameResponseBase
{
    /// <summary>The id of this auction. The client sends it back with the result.</summary>
    public string playerAuctionId = "";
    public List<AuctionUnitData> units = [];

    /// <summary>How often the player has entered this auction, and its cooldown. This entry is already included.</summary>
    public AuctionData? auctionCooldown;
    public GuessThePriceRewardData? guessThePriceReward;
    public DateTime createdAt;
}

namespace Vantor.RuntimeData;

/// <summary>The storage units of one auction, as the server has drawn them.</summary>
public class AuctionUnitsData : GameResponseBase
{
    /// <summary>The id of this auction. The client sends it back with the result.</summary>
    public string playerAuctionId = "";
    public List<AuctionUnitData> units = [];

    /// <summary>The player's number of entries and the cooldown of this auction, after this entry.</summary>
    public AuctionData? auctionCooldown;
    public GuessThePriceRewardData? guessThePriceReward;
    public DateTime createdAt;
}

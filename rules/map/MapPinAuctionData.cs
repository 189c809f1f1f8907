namespace Vantor.SettingsData;

/// <summary>One of the auctions at a pin of the map.</summary>
public class MapPinAuctionData
{
    /// <summary>The position of this auction among the auctions at the same map pin, starting at 1.</summary>
    public int order;
    public string auctionId = "";
    public string bigTasksId = "";

    /// <summary>The settings of the auction, found by <see cref="auctionId" /> when the game starts. Null if no auction has this id.</summary>
    [JsonIgnore]
    public SettingsAuctionData? auction;
}

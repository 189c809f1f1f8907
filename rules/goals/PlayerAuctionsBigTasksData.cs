namespace Vantor.RuntimeData;

/// <summary>A player's big tasks: long-term goals that unlock auctions. Each map pin with such auctions has its own set of tasks.</summary>
[PlayerRecord("PlayerAuctionsBigTasksData", IsSentWithResponses = true)]
public class PlayerAuctionsBigTasksData
{
    /// <summary>The key under which this device remembers that the player was told about an unlocked auction.
    /// {0} is the tracking id of the map pin, {1} the number of the auction.</summary>
    public const string AUCTION_UNLOCKED_KEY = "{0}_{1}";

    public List<AuctionBigTasksData> info = [];

    /// <summary>The id of the map pin whose tasks the page currently shows.</summary>
    [JsonIgnore]
    public string selectedTabBigTasksId = "";

    public AuctionBigTasksData? GetPinAuctionBigTasksData(string pinId) => info.Find(set => set.gameplayPinId == pinId);
}

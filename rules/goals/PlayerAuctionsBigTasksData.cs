namespace Vantor.RuntimeData;

/// <summary>A player's big tasks, one set for each pin.</summary>
[PlayerRecord("PlayerAuctionsBigTasksData", JoinsAnswers = true)]
public class PlayerAuctionsBigTasksData
{
    /// <summary>The device marks under it the auctions that were shown as unlocked.</summary>
    public const string AUCTION_UNLOCKED_KEY = "{0}_{1}";

    public List<AuctionBigTasksData> info = [];

    /// <summary>The pin whose tasks the page shows.</summary>
    [JsonIgnore] public string selectedTabBigTasksId = "";

    public AuctionBigTasksData? GetPinAuctionBigTasksData(string pinId) => info.Find(set => set.gameplayPinId == pinId);
}

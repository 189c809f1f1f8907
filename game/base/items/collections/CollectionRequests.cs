namespace Vantor;

/// <summary>Requests to the server about collections.</summary>
public static class CollectionRequests
{
    public static Task<WebResult<ResponseCollections>> GetCollections(string playerBuildingId)
    {
        var request = new GetAPIWebRequest(EndpointType.GetCollectionInfo);
        request.AddHeader("playerBuildingId", playerBuildingId);
        return request.Request<ResponseCollections>();
    }

    /// <summary>Puts one of the player's items into a slot of a collection.</summary>
    /// <param name="isBigFive">True for a Big 5 collection. Rewards are then only displayed when the player leaves the building.</param>
    public static Task<WebResult<ResponsePostAddItem>> RequestPostAddItem(string playerBuildingId, string collectionId, int slotNumber, bool isBigFive) =>
        new PostAPIWebRequest(EndpointType.PostCollectionAddItem)
        {
            Body = new AddCollectionItemRequest { playerBuildingId = playerBuildingId, collectionId = collectionId, slotNumber = slotNumber },
            gameUpdateSettings = isBigFive ? DelayRewards() : null,
        }.Request<ResponsePostAddItem>();

    /// <summary>Collects the reward of a completed collection. The player's new balance is only displayed when the reward view closes.</summary>
    public static Task<WebResult<ResponsePostCollectReward>> RequestPostCollectReward(string playerBuildingId, string collectionId) =>
        new PostAPIWebRequest(EndpointType.PostCollectionCollectReward)
        {
            Body = new RequestWithCollectionId { playerBuildingId = playerBuildingId, collectionId = collectionId },
            gameUpdateSettings = DelayRewards(),
        }.Request<ResponsePostCollectReward>();

    /// <summary>Hires a scout who looks for the missing items of a collection.</summary>
    public static Task<WebResult<ResponsePostBuyScout>> RequestPostBuyScout(string playerBuildingId, string collectionId)
    {
        // unlike most requests, this one also updates the number of watched ads
        var updatesWithAds = new GameUpdateSettings();
        updatesWithAds.AddGameUpdate(GameUpdateType.AdControl);
        return new PostAPIWebRequest(EndpointType.PostCollectionBuyScout)
        {
            Body = new RequestWithCollectionId { playerBuildingId = playerBuildingId, collectionId = collectionId },
            gameUpdateSettings = updatesWithAds,
        }.Request<ResponsePostBuyScout>();
    }

    static GameUpdateSettings DelayRewards() => new GameUpdateSettings().DelayUpdates(GameUpdateType.Status, GameUpdateType.Wallet);
}

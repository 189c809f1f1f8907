namespace Vantor;

/// <summary>Sends the flea market page's requests to the server. Every response contains the complete flea market.</summary>
public static class FleaMarketRequests
{
    /// <summary>
    /// Updates of the player's data that would reveal whether a trade has succeeded. They are applied only after the player has seen the answer.
    /// </summary>
    static readonly GameUpdateType[] revealingUpdates =
    [
        GameUpdateType.Inventory, GameUpdateType.Wallet, GameUpdateType.Status,
        GameUpdateType.Mission, GameUpdateType.Tasks, GameUpdateType.DailyTasks, GameUpdateType.BigTasks, GameUpdateType.SeasonPass,
    ];

    public static Task<WebResult<ResponseFleaMarket>> GetFleaMarketInfo(string playerBuildingId)
    {
        var request = new GetAPIWebRequest(EndpointType.GetFleaMarketFair);
        request.AddHeader("playerBuildingId", playerBuildingId);
        return request.Request<ResponseFleaMarket>();
    }

    /// <summary>
    /// Offers a trade to a seller. The player's inventory and money change on the screen only after the seller's answer has been shown.
    /// </summary>
    public static Task<WebResult<ResponseBargainFleaMarket>> PostAttemptBargain(string playerBuildingId, string offerId, FleaMarketBagainOfferData[] bargain)
    {
        var body = new BargainAtFleaMarketRequest { playerBuildingId = playerBuildingId, offerId = offerId, bargain = bargain };
        var updates = new GameUpdateSettings().DelayUpdates(revealingUpdates);
        return Post<ResponseBargainFleaMarket>(EndpointType.PostFleaMarketAttemptBargain, body, updates);
    }

    public static Task<WebResult<ResponseFleaMarket>> PostDiscardOffer(string playerBuildingId, string offerId) =>
        Post<ResponseFleaMarket>(EndpointType.PostFleaMarketDiscardOffer,
            new RequestWithFleaMarketOfferId { playerBuildingId = playerBuildingId, offerId = offerId });

    public static Task<WebResult<ResponseFleaMarket>> PostPurchaseExtraBargain(string playerBuildingId, string offerId) =>
        Post<ResponseFleaMarket>(EndpointType.PostFleaMarketPurchaseExtraBargain,
            new RequestWithFleaMarketOfferId { playerBuildingId = playerBuildingId, offerId = offerId });

    public static Task<WebResult<ResponseFleaMarket>> PostResetOffers(string playerBuildingId) =>
        Post<ResponseFleaMarket>(EndpointType.PostFleaMarketResetOffers, new BuildingInteriorRequestBase { playerBuildingId = playerBuildingId });

    public static Task<WebResult<ResponseFleaMarket>> PostAdResetFleaMarketOffers(string playerBuildingId, string adControlId)
    {
        var body = new ResetFleaMarketByAdRequest { playerBuildingId = playerBuildingId, adControlId = adControlId };
        var updates = new GameUpdateSettings();
        updates.AddGameUpdate(GameUpdateType.AdControl);
        return Post<ResponseFleaMarket>(EndpointType.PostAdResetFleaMarketOffers, body, updates);
    }

    static Task<WebResult<T>> Post<T>(EndpointType endpoint, object body, GameUpdateSettings? updates = null) where T : ResponseFleaMarket =>
        new PostAPIWebRequest(endpoint) { Body = body, gameUpdateSettings = updates }.Request<T>();
}

namespace Vantor;

/// <summary>Sends the global market page's requests to the server. Removing or accepting a deal fails if another player has accepted it first.</summary>
public static class GlobalMarketRequests
{
    public static Task<WebResult<ResponseGetGlobalMarketNegotiations>> GetMarketNegotiations(string playerBuildingId)
    {
        var request = new GetAPIWebRequest(EndpointType.GetMarketNegotiations);
        request.AddHeader("playerBuildingId", playerBuildingId);
        return request.Request<ResponseGetGlobalMarketNegotiations>();
    }

    public static Task<WebResult<ResponseGetGlobalMarketTypeNegotiationsList>> GetMarketTypeNegotiationsList(string playerBuildingId,
        TypeNegotiation negotiationType, FilterData[] filters) =>
        Post<ResponseGetGlobalMarketTypeNegotiationsList>(EndpointType.PostGlobalMarketTypeNegotiationList,
            new ListDealsRequest { playerBuildingId = playerBuildingId, negotiationType = negotiationType, filters = filters });

    public static Task<WebResult<ResponsePostAddMarketNegotiation>> RequestPostAddMarketNegotiation(string playerBuildingId,
        int slotNumber, NegotiationSaveData deal) =>
        Post<ResponsePostAddMarketNegotiation>(EndpointType.PostAddMarketNegotiation, new AddDealRequest
        {
            playerBuildingId = playerBuildingId,
            negotiationType = deal.negotiationType,
            slotNumber = slotNumber,
            negotiationValue = deal.negotiationValue!,
            playerItemId = deal.itemData!.playerItemId,
            itemConfigId = deal.itemData.itemConfigId,
        });

    public static Task<WebResult<ResponsePostRenewMarketNegotiation>> RequestPostRenewMarketNegotiation(string playerBuildingId, string negotiationId) =>
        Post<ResponsePostRenewMarketNegotiation>(EndpointType.PostRenewMarketNegotiation,
            new RenewRemoveOrCollectDealRequest { playerBuildingId = playerBuildingId, negotiationId = negotiationId });

    public static Task<WebResult<ResponsePostRemoveMarketNegotiation>> RequestPostRemoveNegotiation(string playerBuildingId, string negotiationId) =>
        Post<ResponsePostRemoveMarketNegotiation>(EndpointType.PostRemoveMarketNegotiation,
            new RenewRemoveOrCollectDealRequest { playerBuildingId = playerBuildingId, negotiationId = negotiationId }, canFail: true);

    public static Task<WebResult<ResponsePostCollectNegotiation>> RequestPostCollectNegotiation(string playerBuildingId, string negotiationId) =>
        Post<ResponsePostCollectNegotiation>(EndpointType.PostCollectMarketNegotiation,
            new RenewRemoveOrCollectDealRequest { playerBuildingId = playerBuildingId, negotiationId = negotiationId });

    /// <param name="playerItemId">Id of the item that the player buys or delivers.</param>
    public static Task<WebResult<ResponsePostAcceptNegotiation>> RequestPostAcceptNegotiation(string playerBuildingId,
        NegotiationSaveData deal, string playerItemId) =>
        Post<ResponsePostAcceptNegotiation>(EndpointType.PostAcceptMarketNegotiation, new AcceptDealRequest
        {
            playerBuildingId = playerBuildingId,
            negotiationUserId = deal.userId ?? "",
            negotiationId = deal.negotiationId!,
            playerItemId = playerItemId,
        }, canFail: true);

    static Task<WebResult<T>> Post<T>(EndpointType endpoint, object body, bool canFail = false) where T : GameResponseBase =>
        new PostAPIWebRequest(endpoint) { Body = body, canFail = canFail, canFailAutoRetriesCount = 2 }.Request<T>();
}

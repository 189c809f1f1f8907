namespace Vantor;

/// <summary>Sends the pawnshop page's requests to the server. Every response contains the complete pawnshop.</summary>
public static class PawnshopRequests
{
    /// <summary>Loads the pawnshop without showing a loading overlay.</summary>
    public static Task<WebResult<GetPawnshopResponse>> GetPawnshopInfo(string playerBuildingId)
    {
        var request = new GetAPIWebRequest(EndpointType.GetPawnshopInfo) { hasLoading = false };
        request.AddHeader("playerBuildingId", playerBuildingId);
        return request.Request<GetPawnshopResponse>();
    }

    public static Task<WebResult<ResponsePostAddItemPawnshop>> PostAddItemPawnshop(string playerBuildingId,
        int slotNumber, string playerItemId, TutorialStageType ftue) =>
        Post<ResponsePostAddItemPawnshop>(EndpointType.PostPawnshopAddItem,
            new AddPawnshopItemRequest { playerBuildingId = playerBuildingId, slotNumber = slotNumber, playerItemId = playerItemId, ftue = ftue });

    public static Task<WebResult<ResponsePostRemoveItemPawnshop>> PostRemoveItemPawnshop(string playerBuildingId,
        int slotNumber, CurrencyType currencySubType) =>
        Post<ResponsePostRemoveItemPawnshop>(EndpointType.PostPawnshopRemoveItem,
            new RemovePawnshopItemRequest { playerBuildingId = playerBuildingId, slotNumber = slotNumber, currencySubType = currencySubType });

    public static Task<WebResult<ResponsePostHurryUpPawnshop>> PostHurryUpItemPawnshop(string playerBuildingId, int slotNumber, bool paysWithAd) =>
        Post<ResponsePostHurryUpPawnshop>(EndpointType.PostPawnshopHurryUpOffer,
            new HurryUpPawnshopRequest { playerBuildingId = playerBuildingId, slotNumber = slotNumber, boughtAD = paysWithAd });

    public static Task<WebResult<ResponsePostAcceptOfferPawnshop>> PostAcceptOfferPawnshop(string playerBuildingId, int slotNumber, string offerId) =>
        Post<ResponsePostAcceptOfferPawnshop>(EndpointType.PostPawnshopAcceptOffer,
            new AcceptPawnshopOfferRequest { playerBuildingId = playerBuildingId, slotNumber = slotNumber, offerId = offerId });

    public static Task<WebResult<ResponsePostBuySlotPawnshop>> PostBuySlotPawnshop(string playerBuildingId) =>
        Post<ResponsePostBuySlotPawnshop>(EndpointType.PostPawnshopBuySlot, new BuildingInteriorRequestBase { playerBuildingId = playerBuildingId });

    /// <param name="adControlId">The ad placement where the player has watched an ad to pay for the slot.</param>
    public static Task<WebResult<PostPawnshopRentSlotResponse>> PostRentSlotPawnshop(string playerBuildingId, string adControlId)
    {
        var updates = new GameUpdateSettings();
        updates.AddGameUpdate(GameUpdateType.AdControl);
        return Post<PostPawnshopRentSlotResponse>(EndpointType.PostPawnshopRentSlot,
            new RentPawnshopSlotRequest { playerBuildingId = playerBuildingId, adControlId = adControlId }, updates);
    }

    static Task<WebResult<T>> Post<T>(EndpointType endpoint, object body, GameUpdateSettings? updates = null) where T : GetPawnshopResponse =>
        new PostAPIWebRequest(endpoint) { Body = body, gameUpdateSettings = updates }.Request<T>();
}

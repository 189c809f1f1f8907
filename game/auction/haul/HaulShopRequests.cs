namespace Vantor;

/// <summary>The requests about the cars that take won items home. Each answer contains the new state of the player's cars.</summary>
public static class HaulShopRequests
{
    public static Task<WebResult<PlayerHaulShopResponse>> GetHaulShop() =>
        new GetAPIWebRequest(EndpointType.GetPlayerHaulShop).Request<PlayerHaulShopResponse>();

    public static Task<WebResult<PlayerHaulShopResponse>> PostPurchaseHaulCar(string haulShopCarConfigId) =>
        Post(EndpointType.PostPurchaseHaulCar, new RequestWithHaulCarId { haulShopCarConfigId = haulShopCarConfigId });

    /// <param name="slot">The number of slots that the car has after the upgrade.</param>
    public static Task<WebResult<PlayerHaulShopResponse>> PostPurchaseHaulCarSlot(string haulShopCarConfigId, int slot) =>
        Post(EndpointType.PostPurchaseHaulCarSlot, new UpgradeHaulCarRequest { haulShopCarConfigId = haulShopCarConfigId, slot = slot });

    public static Task<WebResult<PlayerHaulShopResponse>> PostSetDefaultHaulCar(string haulShopCarConfigId) =>
        Post(EndpointType.PostSetDefaultHaulCar, new RequestWithHaulCarId { haulShopCarConfigId = haulShopCarConfigId });

    /// <summary>Rents a trailer for an ad that the player has watched. The response also updates how many ads the player can still watch.</summary>
    public static Task<WebResult<PlayerHaulShopResponse>> PostRentCarBucket()
    {
        var updates = new GameUpdateSettings();
        updates.AddGameUpdate(GameUpdateType.AdControl, new UpdateSettings());
        return new PostAPIWebRequest(EndpointType.PostRentCarBucket) { gameUpdateSettings = updates }.Request<PlayerHaulShopResponse>();
    }

    static Task<WebResult<PlayerHaulShopResponse>> Post(EndpointType endpoint, RequestWithHaulCarId request) =>
        new PostAPIWebRequest(endpoint) { Body = request }.Request<PlayerHaulShopResponse>();
}

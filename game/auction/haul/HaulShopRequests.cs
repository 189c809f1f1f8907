namespace Vantor;

public class PlayerHaulShopResponse : GameResponseBase;

/// <summary>What the server does with a player's haul cars.</summary>
public static class HaulShopRequests
{
    public static Task<WebResult<PlayerHaulShopResponse>> GetHaulShop() => new GetAPIWebRequest(EndpointType.GetPlayerHaulShop).Request<PlayerHaulShopResponse>();

    public static Task<WebResult<PlayerHaulShopResponse>> PostPurchaseHaulCar(string haulShopCarConfigId) => Post(EndpointType.PostPurchaseHaulCar, haulShopCarConfigId);

    /// <param name="slot">The slots that the car then has.</param>
    public static Task<WebResult<PlayerHaulShopResponse>> PostPurchaseHaulCarSlot(string haulShopCarConfigId, int slot) => Post(EndpointType.PostPurchaseHaulCarSlot, haulShopCarConfigId, slot);

    public static Task<WebResult<PlayerHaulShopResponse>> PostSetDefaultHaulCar(string haulShopCarConfigId) => Post(EndpointType.PostSetDefaultHaulCar, haulShopCarConfigId);

    public static Task<WebResult<PlayerHaulShopResponse>> PostRentCarBucket()
    {
        var updates = new GameUpdateSettings();
        updates.AddGameUpdate(GameUpdateType.AdControl);
        return new PostAPIWebRequest(EndpointType.PostRentCarBucket) { gameUpdateSettings = updates }.Request<PlayerHaulShopResponse>();
    }

    static Task<WebResult<PlayerHaulShopResponse>> Post(EndpointType endpoint, string car, int? slot = null) =>
        new PostAPIWebRequest(endpoint) { ["haulShopCarConfigId"] = car, ["slot"] = slot }.Request<PlayerHaulShopResponse>();
}

namespace Vantor;

/// <summary>
/// Requests the data of the player's cars from the server: when the game starts, and when the player puts the won items on the car after an auction.
/// </summary>
sealed class PlayerCarsLoader : ILoad
{
    public async Task Load()
    {
        var result = await HaulShopRequests.GetHaulShop();
        if (result.isSuccess)
            GameData.PreloadState.SetSuccessfulLoad(EndpointType.GetPlayerHaulShop);
    }
}

namespace Vantor;

/// <summary>Loads the state of the player's cars when the game starts, and again when the car is loaded after an auction.</summary>
sealed class PlayerCarsLoader : ILoad
{
    public async Task Load()
    {
        if ((await HaulShopRequests.GetHaulShop()).isSuccess)
            DataContainers.Get<RuntimePreloadScriptable>().Data.SetSuccessfulLoad(EndpointType.GetPlayerHaulShop);
    }
}

namespace Vantor;

/// <summary>Loads the player's haul cars when the game starts, and again for each haul.</summary>
sealed class HaulShopLoader : ILoad
{
    public async Task Load()
    {
        if ((await HaulShopRequests.GetHaulShop()).isSuccess)
            DataContainers.Get<RuntimePreloadScriptable>().Data.SetSuccessfulLoad(EndpointType.GetPlayerHaulShop);
    }
}

namespace Vantor;

/// <summary>Loads the player's haul cars when the game starts, and again for each haul.</summary>
sealed class HaulShopLoad : ILoad
{
    public async Task Load()
    {
        if ((await HaulShopRequests.GetHaulShop()).isSuccess)
            Containers.Get<RuntimePreloadScriptable>().Data.SetSuccessfulLoad(EndpointType.GetPlayerHaulShop);
    }
}

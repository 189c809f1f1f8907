namespace Vantor;

/// <summary>Fetches the player's cars when the game begins, and again for each haul.</summary>
sealed class HaulShopLoad : ILoad
{
    public async Task Load()
    {
        if ((await HaulShopRequests.GetHaulShop()).isSuccess)
            Containers.Get<RuntimePreloadScriptable>().Data.SetSuccessfulLoad(EndpointType.GetPlayerHaulShop);
    }
}

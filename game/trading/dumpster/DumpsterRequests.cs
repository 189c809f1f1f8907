namespace Vantor;

/// <summary>Asks the server about the bins.</summary>
public static class DumpsterRequests
{
    public static Task<WebResult<ResponseDumpsterGetInfo>> GetPlayerDumpster() => new GetAPIWebRequest(EndpointType.GetPlayerDumpster).Request<ResponseDumpsterGetInfo>();

    /// <summary>What was in the bin shows only when the player has seen it.</summary>
    public static Task<WebResult<ResponseDumpsterCollect>> PostCollectDumpsterReward(int attempt, CostData cost)
    {
        var updates = new GameUpdateSettings();
        updates.RemoveGameUpdate(GameUpdateType.MysteryBox);
        updates.Keep(GameUpdateType.Inventory, GameUpdateType.Status, GameUpdateType.Wallet);
        return new PostAPIWebRequest(EndpointType.PostCollectDumpsterReward)
        {
            Body = new CollectDumpsterRequest { attempt = attempt, currencyType = cost.currencyType, currencySubType = cost.currencySubType },
            gameUpdateSettings = updates,
        }.Request<ResponseDumpsterCollect>();
    }
}

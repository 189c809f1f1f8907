namespace Vantor;

/// <summary>Sends the dumpster page's requests to the server.</summary>
public static class DumpsterRequests
{
    public static Task<WebResult<ResponseDumpsterGetInfo>> GetPlayerDumpster() =>
        new GetAPIWebRequest(EndpointType.GetPlayerDumpster).Request<ResponseDumpsterGetInfo>();

    /// <summary>Opens a bin. The displayed inventory, level and wallet change only after the player has seen the reward.</summary>
    /// <param name="attempt">The number of the bin among those that the player opens today, starting at 1.</param>
    public static Task<WebResult<ResponseDumpsterCollect>> PostCollectDumpsterReward(int attempt, CostData cost)
    {
        var updates = new GameUpdateSettings();

        // the dumpster's page opens a mystery box itself, after the player has seen the box
        updates.RemoveGameUpdate(GameUpdateType.MysteryBox);
        updates.DelayUpdates(GameUpdateType.Inventory, GameUpdateType.Status, GameUpdateType.Wallet);

        var request = new PostAPIWebRequest(EndpointType.PostCollectDumpsterReward)
        {
            Body = new SearchDumpsterRequest { attempt = attempt, currencyType = cost.currencyType, currencySubType = cost.currencySubType },
            gameUpdateSettings = updates,
        };
        return request.Request<ResponseDumpsterCollect>();
    }
}

namespace Vantor;

/// <summary>
/// Sends requests to the server when the player uses the scout. If a request for an exchange of items fails, the caller must inform the player.
/// </summary>
public static class ScoutRequests
{
    static readonly GameUpdateType[] goalUpdates =
        [GameUpdateType.Mission, GameUpdateType.Tasks, GameUpdateType.DailyTasks, GameUpdateType.SeasonPass, GameUpdateType.Extras, GameUpdateType.BigTasks];

    public static Task<WebResult<ResponseBuyScoutCollector>> RequestPostBuyScoutCollector(ScoutType scoutType, string scoutSubType) =>
        new PostAPIWebRequest(EndpointType.PostPurchaseScout) { Body = new HireScoutRequest { scoutType = scoutType, scoutSubType = scoutSubType } }
            .Request<ResponseBuyScoutCollector>();

    public static Task<WebResult<ResponseScoutItemExchange>> PostScoutStartExchange(string playerItemId) =>
        Post<ResponseScoutItemExchange>(EndpointType.PostScoutStartExchange,
            new StartItemExchangeRequest { playerItemId = playerItemId }, GameUpdateType.Wallet, GameUpdateType.Inventory);

    public static Task<WebResult<ResponseScoutItemExchange>> PostScoutHurryRetry(CurrencyType currencySubType) =>
        Post<ResponseScoutItemExchange>(EndpointType.PostScoutHurryRetry,
            new HurryUpItemExchangeRequest { currencySubType = currencySubType }, GameUpdateType.Wallet);

    public static Task<WebResult<GameResponseBase>> PostScoutFinishExchange() =>
        Post<GameResponseBase>(EndpointType.PostScoutFinishExchange, new(), GameUpdateType.Inventory);

    static Task<WebResult<T>> Post<T>(EndpointType endpoint, object body, params ReadOnlySpan<GameUpdateType> updates) where T : GameResponseBase =>
        new PostAPIWebRequest(endpoint)
        {
            Body = body,
            canFail = true,
            canFailAutoRetriesCount = 2,
            gameUpdateSettings = GameUpdateSettings.UpdateOnly([.. updates, .. goalUpdates]),
        }.Request<T>();
}

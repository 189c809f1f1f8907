namespace Vantor;

/// <summary>How all requests to workshops are sent.</summary>
static class WorkshopCalls
{
    /// <summary>Ends with failure only where the request can fail; else the screen of a lost connection takes over.</summary>
    public static Task<WebResult<T>> Get<T>(EndpointType endpoint, string playerBuildingId, GameUpdateSettings? updates = null) where T : GameResponseBase
    {
        var request = new GetAPIWebRequest(endpoint) { gameUpdateSettings = updates };
        request.AddHeader("playerBuildingId", playerBuildingId);
        return request.Request<T>();
    }

    public static Task<WebResult<T>> Post<T>(EndpointType endpoint, object body, GameUpdateSettings? updates = null) where T : GameResponseBase =>
        new PostAPIWebRequest(endpoint) { Body = body, gameUpdateSettings = updates }.Request<T>();

    /// <summary>The usual blocks of an answer, and the ads that the player may still watch.</summary>
    public static GameUpdateSettings WithAds()
    {
        var updates = new GameUpdateSettings();
        updates.AddGameUpdate(GameUpdateType.AdControl);
        return updates;
    }
}

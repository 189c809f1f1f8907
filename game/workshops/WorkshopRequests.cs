namespace Vantor;

/// <summary>Sends the requests of all workshops to the server.</summary>
static class WorkshopRequests
{
    /// <summary>Loads a workshop's data. If the server refuses the request, the player sees a popup and the task is cancelled.</summary>
    public static Task<WebResult<T>> LoadWorkshop<T>(EndpointType endpoint, string playerBuildingId, GameUpdateSettings? updates = null)
        where T : GameResponseBase
    {
        var request = new GetAPIWebRequest(endpoint) { gameUpdateSettings = updates };
        request.AddHeader("playerBuildingId", playerBuildingId);
        return request.Request<T>();
    }

    public static Task<WebResult<T>> PostWorkshopRequest<T>(EndpointType endpoint, object body, GameUpdateSettings? updates = null)
        where T : GameResponseBase =>
        new PostAPIWebRequest(endpoint) { Body = body, gameUpdateSettings = updates }.Request<T>();

    /// <summary>Creates the settings for a request that is paid by watching an ad. Its response also updates the number of ads that are left today.</summary>
    public static GameUpdateSettings CreateSettingsForAdPaidRequest()
    {
        var updates = new GameUpdateSettings();
        updates.AddGameUpdate(GameUpdateType.AdControl);
        return updates;
    }
}

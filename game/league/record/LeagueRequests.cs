namespace Vantor;

/// <summary>Sends the requests of the weekly league.</summary>
public static class LeagueRequests
{
    const int RETRIES = 4;

    /// <summary>Requests the league's state. If no loading overlay is shown, the player isn't informed about a failure either.</summary>
    public static Task<WebResult<PlayerLeagueResponse>> GetPlayerLeagueInfo(bool hasLoading) =>
        new GetAPIWebRequest(EndpointType.GetPlayerLeagueInfo) { hasLoading = hasLoading, canFail = !hasLoading }.Request<PlayerLeagueResponse>();

    public static Task<WebResult<PlayerLeagueResponse>> PostRegisterPlayerSync(string leagueId) =>
        SendRegistration(EndpointType.PostRegisterPlayerSync, leagueId);

    public static Task<WebResult<PlayerLeagueResponse>> PostRegisterPlayerAsync(string leagueId) =>
        SendRegistration(EndpointType.PostRegisterPlayerAsync, leagueId);

    static Task<WebResult<PlayerLeagueResponse>> SendRegistration(EndpointType endpoint, string leagueId)
    {
        var request = CreateRepeatedRequest(endpoint, new RegisterLeagueRequest { leagueId = leagueId });
        return request.Request<PlayerLeagueResponse>();
    }

    public static Task<WebResult<PlayerLeagueScoreResponse>> PostLeaguePostScore(LeagueScoreItem[] items) =>
        CreateRepeatedRequest(EndpointType.PostLeaguePostScore, items).Request<PlayerLeagueScoreResponse>();

    /// <summary>Creates a request that is repeated several times if it fails. After that, the caller must inform the player.</summary>
    static PostAPIWebRequest CreateRepeatedRequest(EndpointType endpoint, object body) => new(endpoint)
    {
        Body = body,
        canFail = true,
        canFailAutoRetriesCount = RETRIES,
    };

    public static Task<WebResult<PlayerLeagueResponseBase>> PostLeagueCollectReward() =>
        new PostAPIWebRequest(EndpointType.PostLeagueCollectReward).Request<PlayerLeagueResponseBase>();
}

namespace Vantor.RuntimeData;

/// <summary>Holds the net worth ranking and the player's own place in it.</summary>
public class RuntimeRankingScriptable : RuntimeScriptable<RankingData>, ILoad
{
    public Task Load() => LoadRanking();

    /// <summary>Loads the ranking. If the request fails, the old ranking stays.</summary>
    public async Task<WebResult<RankingNetworthResponse>> LoadRanking()
    {
        var result = await RankingRequests.GetRankingGlobal();
        if (!result.TryGetResponse(out var response))
            return result;

        Data = new() { player = response.player, topPlayers = response.topPlayers };
        Data.Initialize(GameData.PlayerStatus);

        // remembers that the ranking is loaded now
        GameData.PreloadState.SetSuccessfulLoad(EndpointType.GetRankingGlobal);
        return result;
    }
}

namespace Vantor.RuntimeData;

/// <summary>Holds the richest players, and where the player stands among all.</summary>
public class RuntimeRankingScriptable : RuntimeScriptable<RankingData>, ILoad
{
    public Task Load() => LoadRanking();

    /// <summary>A failed load keeps the last ranking.</summary>
    public async Task<WebResult<RankingNetworthResponse>> LoadRanking()
    {
        var answer = await RankingRequests.GetRankingGlobal();
        if (answer is not { isSuccess: true, Result: { } result })
            return answer;
        Data = new() { player = result.player, topPlayers = result.topPlayers };
        Data.Initialize(Containers.Get<RuntimePlayerStatusScriptable>().Data);
        Containers.Get<RuntimePreloadScriptable>().Data.SetSuccessfulLoad(EndpointType.GetRankingGlobal);
        return answer;
    }
}

namespace Vantor.RuntimeData;

/// <summary>The current state of the player's dumpster.</summary>
public class RuntimeDumpsterScriptable : RuntimeScriptable<PlayerDumpster>, ILoad
{
    /// <summary>
    /// The number of the next bin and the end of its day, if the player has watched an ad for this bin but not opened it yet; otherwise the default value.
    /// It is stored here, so that the player needs no second ad after leaving the page.
    /// </summary>
    public (int Attempt, DateTime? DayEnd) binWithWatchedAd;

    public Task Load() => GameData.FindFinishedBuilding(BuildingType.DUMPSTER) is null ? Task.CompletedTask : GetPlayerDumpster();

    /// <summary>Loads the dumpster. If the request fails, the old data stays.</summary>
    public async Task GetPlayerDumpster()
    {
        var result = await DumpsterRequests.GetPlayerDumpster();
        if (!result.TryGetResponse(out var response) || response.playerDumpster is null)
            return;

        Data.UpdateValues(response.playerDumpster);
        GameData.PreloadState.SetSuccessfulLoad(EndpointType.GetPlayerDumpster);
    }

    public Task<WebResult<ResponseDumpsterCollect>> CollectDumpster(int attempt, CostData selectedCost) =>
        DumpsterRequests.PostCollectDumpsterReward(attempt, selectedCost);
}

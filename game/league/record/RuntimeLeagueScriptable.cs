namespace Vantor.RuntimeData;

/// <summary>Holds the state of the weekly league, including the player's group and items.</summary>
public class RuntimeLeagueScriptable : RuntimeScriptable<RuntimeLeagueData>, ILoad
{
    public async Task Load()
    {
        var result = await Data.GetPlayerLeagueInfo(hasLoading: true);
        if (result.isSuccess)
            GameData.PreloadState.SetSuccessfulLoad(EndpointType.GetPlayerLeagueInfo);
    }
}

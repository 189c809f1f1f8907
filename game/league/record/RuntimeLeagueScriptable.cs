namespace Vantor.RuntimeData;

/// <summary>Holds the league as it stands: the week, the player's group, and what he shows.</summary>
public class RuntimeLeagueScriptable : RuntimeScriptable<RuntimeLeagueData>, ILoad
{
    public async Task Load()
    {
        if (await Data.GetPlayerLeagueInfo(hasLoading: true) is { isSuccess: true })
            Containers.Get<RuntimePreloadScriptable>().Data.SetSuccessfulLoad(EndpointType.GetPlayerLeagueInfo);
    }
}

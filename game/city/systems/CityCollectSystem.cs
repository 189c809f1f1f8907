namespace Vantor;

/// <summary>Collects the income of buildings. The result is shown immediately, and taken back if the request fails.</summary>
public sealed class CityCollectSystem : Component
{
    const float RetrySeconds = 2;

    readonly Listeners listeners = new();

    protected override void OnCreated() => listeners.Add<TriggerCollectBuilding>(collect => CollectBuilding(collect).Forget());

    protected override void OnDestroyed() => listeners.RemoveAll();

    static async Task CollectBuilding(TriggerCollectBuilding collect)
    {
        var view = collect.selectedBuildingView;
        view.DoPreCollectBuilding();
        GameData.City.DeselectBuilding();
        var isCollected = false;
        try
        {
            isCollected = await (view is IStatueSquare square
                ? CollectSquareIncome(square, collect.selectedBuildingId)
                : CollectIncome(view, collect.selectedBuildingId));
        }
        finally
        {
            if (World.IsRunning)
            {
                if (!isCollected)
                {
                    view.SetResponseFailCollectBuilding();
                    ReloadAfterFailure(view, collect.selectedBuildingId).Forget();
                }

                Send(new OnPostCollectBuilding());
            }
        }
    }

    static async Task<bool> CollectIncome(BuildingView view, string playerBuildingId)
    {
        var answer = await GameData.PlayerCity.RequestPostCollectBuilding(playerBuildingId);
        if (answer is not { isSuccess: true, Result.buildingData: { } record })
            return LogFailure(answer.response);

        view.SetResponseCollectBuilding(record, applyTemporary: true);
        return true;
    }

    static async Task<bool> CollectSquareIncome(IStatueSquare view, string playerBuildingId)
    {
        var answer = await GameData.PlayerCity.RequestPostCollectSquareStatueBuilding(playerBuildingId);
        if (answer is not { isSuccess: true, Result: { statueSquareBuilding: { } square } result })
            return LogFailure(answer.response);

        view.SetResponseCollectBuilding(square, result.statueSquareData);
        return true;
    }

    /// <summary>
    /// Loads the city's data after a failed request to collect income, because the player may have received the income although the server's response was lost.
    /// Tries again until the server responds.
    /// </summary>
    static async Task ReloadAfterFailure(BuildingView view, string playerBuildingId)
    {
        var answer = await CityBuildingRequests.GetCity();
        while (!answer.isSuccess && !view.IsDestroyed)
        {
            await Wait.Seconds(RetrySeconds);
            answer = await CityBuildingRequests.GetCity();
        }

        if (answer is not { isSuccess: true, Result.playerCity: { } city } || view.IsDestroyed
            || city.buildingsData.Find(one => one.playerBuildingId == playerBuildingId) is not { } record)
            return;

        if ((record.collectDataStartTime, record.endDateTime) != (view.buildingSaveData?.collectDataStartTime, view.buildingSaveData?.endDateTime))
            view.ApplyCityIncome(record, city);
    }

    static bool LogFailure(WebRequestController.WebRequestResponse response)
    {
        Log.Warning($"Collect failed. Error:{response.responseCode} - {response.responseInfoMessage}");
        return false;
    }
}

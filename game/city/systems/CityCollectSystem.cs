namespace Vantor;

/// <summary>Collects the income of buildings. The result is shown immediately, and taken back if the request fails.</summary>
public sealed class CityCollectSystem : Component
{
    const float RetrySeconds = 2;

    readonly Listeners listeners = new();

    protected override void OnCreated() => listeners.Add<TriggerCollectBuilding>(collect => CollectBuilding(collect).Forget());

    protected override void OnDestroyed() => listeners.RemoveAll();

    /// <summary>Adds the income to the shown balance immediately, and then asks the server to pay it.</summary>
    static async Task CollectBuilding(TriggerCollectBuilding collect)
    {
        var view = collect.selectedBuildingView;
        var buildingId = collect.selectedBuildingId;
        view.DoPreCollectBuilding();
        GameData.City.DeselectBuilding();

        var isCollected = false;
        try
        {
            isCollected = view is IStatueSquare square
                ? await CollectSquareIncome(square, buildingId)
                : await CollectIncome(view, buildingId);
        }
        finally
        {
            // also runs if the request was cancelled
            if (World.IsRunning)
                EndCollecting(view, buildingId, isCollected);
        }
    }

    /// <summary>Reports that the server has answered. After a failure, takes back the shown income and loads the correct data.</summary>
    static void EndCollecting(BuildingView view, string playerBuildingId, bool isCollected)
    {
        if (!isCollected)
        {
            // removes the income from the balance again
            view.SetResponseFailCollectBuilding();
            ReloadAfterFailure(view, playerBuildingId).Forget();
        }

        Send(new OnPostCollectBuilding());
    }

    /// <summary>Collects the income of a building. Returns false if the request failed.</summary>
    static async Task<bool> CollectIncome(BuildingView view, string playerBuildingId)
    {
        var result = await GameData.PlayerCity.RequestPostCollectBuilding(playerBuildingId);
        if (!result.TryGetBuilding(out var building))
        {
            LogFailure(result.response);
            return false;
        }

        // the income was already added to the balance temporarily, and becomes permanent now
        view.SetResponseCollectBuilding(building, applyTemporary: true);
        return true;
    }

    /// <summary>Collects the income of the statue square. Returns false if the request failed.</summary>
    static async Task<bool> CollectSquareIncome(IStatueSquare view, string playerBuildingId)
    {
        var result = await GameData.PlayerCity.RequestPostCollectSquareStatueBuilding(playerBuildingId);
        if (!result.TryGetResponse(out var response) || response.statueSquareBuilding is null)
        {
            LogFailure(result.response);
            return false;
        }

        view.SetResponseCollectBuilding(response.statueSquareBuilding, response.statueSquareData);
        return true;
    }

    static void LogFailure(WebRequestController.WebRequestResponse response) =>
        Log.Warning($"Collect failed. Error:{response.responseCode} - {response.responseInfoMessage}");

    /// <summary>
    /// Loads the city's data after a failed request to collect income, because the player may have received the income although the server's response was lost.
    /// Tries again until the server responds.
    /// </summary>
    static async Task ReloadAfterFailure(BuildingView view, string playerBuildingId)
    {
        var result = await CityBuildingRequests.GetCity();
        while (!result.isSuccess && !view.IsDestroyed)
        {
            await Wait.Seconds(RetrySeconds);
            result = await CityBuildingRequests.GetCity();
        }

        var serverCity = result.TryGetResponse(out var response) ? response.playerCity : null;
        var serverBuilding = serverCity?.buildingsData.Find(building => building.playerBuildingId == playerBuildingId);
        if (serverBuilding is null || view.IsDestroyed)
            return;

        if (HasPaidIncome(serverBuilding, view.buildingSaveData))
            view.ApplyCityIncome(serverBuilding, serverCity!);
    }

    /// <summary>Returns whether the server has paid a building's income, although the game didn't notice. One of these times has changed then.</summary>
    static bool HasPaidIncome(BuildingSaveData serverBuilding, BuildingSaveData? shownBuilding) =>
        serverBuilding.collectDataStartTime != shownBuilding?.collectDataStartTime || serverBuilding.endDateTime != shownBuilding?.endDateTime;
}

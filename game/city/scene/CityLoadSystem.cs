namespace Vantor;

/// <summary>Builds the city from the saved data each time its scene is loaded: first the lots, then the buildings and statues on them.</summary>
public class CityLoadSystem : Component
{
    /// <summary>Number of times in a row that the server may refuse the same request before the game restarts.</summary>
    const int MaxRefusals = 3;

    /// <summary>Parent object of all buildings and statues.</summary>
    public SceneObject contentBuildings = null!;

    /// <summary>All lots of the scene, including those that the player doesn't own.</summary>
    public LotView[] lotsView = [];

    static RuntimeCityReferencesScriptable CityReferences => GameData.Get<RuntimeCityReferencesScriptable>();

    readonly Listeners listeners = new();
    readonly SingleTaskRunner comparisonRunner = new();

    /// <summary>Name of the operation that the server refused last.</summary>
    string? refusedOperation;

    /// <summary>Number of times in a row that the server has refused this operation.</summary>
    int refusalCount;

    protected override void OnCreated() => listeners
        .Add<OnRequestRefused>(refusal =>
        {
            CountRefusal(refusal.operation);
            comparisonRunner.RunUnlessBusy(RestartIfOutdated).Forget();
        })
        .Add<OnWebRequestCompleted>(completed =>
        {
            if (completed.action == refusedOperation)
                refusalCount = 0;
        });

    void CountRefusal(string operation)
    {
        if (operation != refusedOperation)
            refusalCount = 0;
        refusedOperation = operation;
        refusalCount++;
    }

    protected override void OnStarted() => CreateCityNextFrame().Forget();

    async Task CreateCityNextFrame()
    {
        await HelperCore.WaitAtLeastOneFrame();
        if (!IsDestroyed)
            CreateCity();
    }

    protected override void OnDestroyed()
    {
        listeners.RemoveAll();
        CityReferences.Data.SetCityIsLoaded(false);
    }

    /// <summary>True while the player reads the error message, or does something that a restart must not interrupt, such as an auction.</summary>
    static bool IsPlayerBusy => WebRequestController.Instance.IsRefusalMessageOpen || IPopupBlocker.IsAnyActive;

    /// <summary>
    /// Restarts the game if the server's data of the city differs from the local data, because further requests would be refused as well.
    /// </summary>
    async Task RestartIfOutdated()
    {
        while (IsPlayerBusy)
            await Wait.NextFrame();

        // after several refusals, restarts even if the data is the same
        var hasTooManyRefusals = refusalCount >= MaxRefusals;
        var mustRestart = hasTooManyRefusals || await DiffersFromServer();
        if (mustRestart && !IsDestroyed)
            HelperCore.ResetGame();
    }

    /// <summary>Returns whether the server has other data of the player's city than the client. Returns false if the server doesn't respond.</summary>
    static async Task<bool> DiffersFromServer()
    {
        var result = await CityBuildingRequests.GetCity();
        if (!result.TryGetResponse(out var response) || response.playerCity is null)
            return false;

        return GameJson.Serialize(response.playerCity) != GameJson.Serialize(GameData.Player.playerCity);
    }

    /// <summary>Creates all lots, buildings and statues. Their models are loaded during the following frames.</summary>
    public void CreateCity()
    {
        CityReferences.Data.SetCityBuildingStatus(CityBuildingStatus.LOADING_CITY);
        SetLots();
        BuildingModelFactory.PreloadCityMeshes(GameData.PlayerCity);
        using (World.DelayComponentCreation())
        {
            LoadBuildings();
            LoadStatueBuildings();
        }

        StartRoutine(WaitEndLoadCity());
    }

    /// <summary>Locks all lots, and then unlocks those that the player owns.</summary>
    public void SetLots()
    {
        CityReferences.Data.AddLotsView(lotsView);
        foreach (var lot in lotsView)
            lot.UnlockLot(unlock: false, doFeedback: false);
        foreach (var ownedLot in GameData.PlayerCity.lotsData)
            HelperCity.SetUnlockLot(CityReferences.Data.GetLotView(ownedLot.lotConfigId), unlock: true, doFeedback: false);
    }

    /// <summary>Creates a view for each of the player's buildings.</summary>
    public void LoadBuildings()
    {
        CityReferences.Data.ResetBuildingViews();
        foreach (var building in GameData.PlayerCity.buildingsData)
        {
            // uses the type from the settings, if they contain this building
            var type = building.GetBuildingData()?.buildingType ?? building.buildingType;
            LoadBuildingView(building.playerBuildingId, type);
        }
    }

    public void LoadStatueBuildings()
    {
        CityReferences.Data.ResetStatueBuildingViews();
        foreach (var statue in GameData.PlayerCity.statuesData)
            LoadBuildingView(statue.playerBuildingId, BuildingType.STATUE);
    }

    void LoadBuildingView(string playerBuildingId, BuildingType type) =>
        CityReferences.CreateBuildingView(type, contentBuildings).InitializeBuilding(callbackEndLoadModel: null, playerBuildingId);

    /// <summary>Reports the progress until the models of all buildings are loaded. Unlocks the city one frame later.</summary>
    IEnumerator WaitEndLoadCity()
    {
        CityReferences.Data.SetCityIsLoaded(false);
        while (LoadingCity(out var progress))
        {
            CityReferences.Data.SetCityLoadingProgress(progress);
            yield return WaitEndOfFrame.Instance;
        }

        yield return WaitEndOfFrame.Instance;
        CityReferences.Data.SetCityBuildingStatus(CityBuildingStatus.FREE);
        CityReferences.Data.SetCityIsLoaded(true);
    }

    /// <summary>Returns whether models are still being loaded.</summary>
    /// <param name="progress">Fraction of the buildings whose models are loaded, from 0 to 1.</param>
    public bool LoadingCity(out float progress)
    {
        var buildingCount = 0;
        var loadedCount = 0;
        foreach (var building in CityReferences.Data.BuildingsView)
            CountBuilding(building);
        foreach (var statue in CityReferences.Data.StatueBuildingsView)
            CountBuilding(statue);

        progress = buildingCount == 0 ? 1 : (float)loadedCount / buildingCount;
        return loadedCount < buildingCount;

        void CountBuilding(BuildingView view)
        {
            buildingCount++;
            var isLoaded = view.modelComponent is not null || view.IsBuildingLoaded();
            if (isLoaded)
                loadedCount++;
        }
    }
}

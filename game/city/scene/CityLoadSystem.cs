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
    (string Action, int Times) lastRefusal;

    protected override void OnCreated() => listeners.Add<OnRequestRefused>(refusal =>
    {
        lastRefusal = (refusal.operation, refusal.operation == lastRefusal.Action ? lastRefusal.Times + 1 : 1);
        comparisonRunner.RunUnlessBusy(RestartIfOutdated).Forget();
    }).Add<OnWebRequestCompleted>(answer =>
    {
        if (answer.action == lastRefusal.Action)
            lastRefusal.Times = 0;
    });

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

    /// <summary>
    /// Restarts the game if the server's data of the city differs from the local data, because further requests would be refused as well. Waits until the
    /// player has closed the error message and has no auction running.
    /// </summary>
    async Task RestartIfOutdated()
    {
        while (GameData.Pages.IsTopPopup(GenericErrorPopup.PageName) || IPopupBlocker.IsAnyActive)
            await Wait.NextFrame();
        if ((lastRefusal.Times >= MaxRefusals || await DiffersFromServer()) && !IsDestroyed)
            HelperCore.ResetGame();
    }

    static async Task<bool> DiffersFromServer() => await CityBuildingRequests.GetCity() is { isSuccess: true, Result.playerCity: { } serverCity }
        && GameJson.Serialize(serverCity) != GameJson.Serialize(GameData.Player.playerCity);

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

    public void SetLots()
    {
        CityReferences.Data.AddLotsView(lotsView);
        foreach (var lot in lotsView)
            lot.UnlockLot(unlock: false, doFeedback: false);
        foreach (var record in GameData.PlayerCity.lotsData)
            HelperCity.SetUnlockLot(CityReferences.Data.GetLotView(record.lotConfigId), true, doFeedback: false);
    }

    public void LoadBuildings()
    {
        CityReferences.Data.ResetBuildingViews();
        foreach (var record in GameData.PlayerCity.buildingsData)
            LoadBuildingView(record.playerBuildingId, record.GetBuildingData()?.buildingType ?? record.buildingType);
    }

    public void LoadStatueBuildings()
    {
        CityReferences.Data.ResetStatueBuildingViews();
        foreach (var record in GameData.PlayerCity.statuesData)
            LoadBuildingView(record.playerBuildingId, BuildingType.STATUE);
    }

    void LoadBuildingView(string playerBuildingId, BuildingType kind) =>
        CityReferences.CreateBuildingView(kind, contentBuildings).InitializeBuilding(null, playerBuildingId);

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
        foreach (var view in CityReferences.Data.BuildingsView)
            Count(view);
        foreach (var view in CityReferences.Data.StatueBuildingsView)
            Count(view);
        progress = buildingCount == 0 ? 1 : (float)loadedCount / buildingCount;
        return loadedCount < buildingCount;

        void Count(BuildingView view)
        {
            buildingCount++;
            if (view.modelComponent is not null || view.IsBuildingLoaded())
                loadedCount++;
        }
    }
}

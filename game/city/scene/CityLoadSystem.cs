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

    static PlayerCityData City => DataContainers.Get<RuntimePlayerCityScriptable>().Data;

    static RuntimeCityReferencesScriptable References => DataContainers.Get<RuntimeCityReferencesScriptable>();

    readonly Listeners listeners = new();
    readonly IPageQueuePause[] pauses = Kinds.CreateAll<IPageQueuePause>();
    readonly SingleTaskRunner comparing = new();
    (string Action, int Times) lastRefusal;

    protected override void OnCreated() => listeners.Add<OnRequestRefused>(refusal =>
    {
        lastRefusal = (refusal.action, refusal.action == lastRefusal.Action ? lastRefusal.Times + 1 : 1);
        comparing.Run(RestartIfOutdated).Forget();
    }).Add<OnWebRequestCompleted>(answer =>
    {
        if (answer.action == lastRefusal.Action)
            lastRefusal.Times = 0;
    });

    protected override void OnStarted() => Begin().Forget();

    async Task Begin()
    {
        await HelperCore.WaitAtLeastOneFrame();
        if (!IsDestroyed)
            CreateCity();
    }

    protected override void OnDestroyed()
    {
        listeners.RemoveAll();
        References.Data.SetCityIsLoaded(false);
    }

    /// <summary>
    /// Restarts the game if the server's data of the city differs from the local data, because further requests would be refused as well. Waits until the
    /// player has closed the error message and has no auction running.
    /// </summary>
    async Task RestartIfOutdated()
    {
        while (DataContainers.Get<RuntimePagesScriptable>().Data.GetCurrentPopup() == GenericErrorPopup.PageName
            || Array.Exists(pauses, static pause => pause.IsActive))
            await Wait.NextFrame();
        if ((lastRefusal.Times >= MaxRefusals || await DiffersFromServer()) && !IsDestroyed)
            HelperCore.ResetGame();
    }

    static async Task<bool> DiffersFromServer() => await CityBuildingRequests.GetCity() is { isSuccess: true, Result.playerCity: { } serverCity }
        && GameJson.Write(serverCity) != GameJson.Write(DataContainers.Get<RuntimePlayerDataScriptable>().Data.playerCity);

    public void CreateCity()
    {
        References.Data.SetCityBuildingStatus(CityBuildingStatus.LOADING_CITY);
        SetLots();
        BuildingModelFactory.Prepare(City);
        using (World.BeginBuild())
        {
            LoadBuildings();
            LoadStatueBuildings();
        }
        StartRoutine(WaitEndLoadCity());
    }

    public void SetLots()
    {
        References.Data.AddLotsView(lotsView);
        foreach (var lot in lotsView)
            lot.UnlockLot(false, false);
        foreach (var record in City.lotsData)
            HelperCity.SetUnlockLot(References.Data.GetLotView(record.lotConfigId), true, doFeedback: false);
    }

    public void LoadBuildings()
    {
        References.Data.ResetBuildingViews();
        foreach (var record in City.buildingsData)
            LoadBuildingView(record.playerBuildingId, record.GetBuildingData()?.buildingType ?? record.buildingType);
    }

    public void LoadStatueBuildings()
    {
        References.Data.ResetStatueBuildingViews();
        foreach (var record in City.statuesData)
            LoadBuildingView(record.playerBuildingId, BuildingType.STATUE);
    }

    void LoadBuildingView(string playerBuildingId, BuildingType kind) =>
        References.CreateView(kind, contentBuildings).InitializeBuilding(null, playerBuildingId);

    IEnumerator WaitEndLoadCity()
    {
        References.Data.SetCityIsLoaded(false);
        while (LoadingCity(out var progress))
        {
            References.Data.SetCityLoadingProgress(progress);
            yield return WaitEndOfFrame.Instance;
        }
        yield return WaitEndOfFrame.Instance;
        References.Data.SetCityBuildingStatus(CityBuildingStatus.FREE);
        References.Data.SetCityIsLoaded(true);
    }

    /// <summary>Returns whether models are still being loaded.</summary>
    /// <param name="progress">Fraction of the buildings whose models are loaded, from 0 to 1.</param>
    public bool LoadingCity(out float progress)
    {
        var (buildingCount, loadedCount) = (0, 0);
        foreach (var view in References.Data.BuildingsView)
            Count(view);
        foreach (var view in References.Data.StatueBuildingsView)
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

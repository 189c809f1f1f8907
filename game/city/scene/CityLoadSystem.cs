namespace Vantor;

/// <summary>Builds the city from the saved data each time its scene is loaded: first the lots, then the buildings and statues on them.</summary>
public class CityLoadSystem : Component
{
    /// <summary>
    /// Number of times in a row that the server may refuse the same request before the game restarts. The player may have no other way to go on.
    /// </summary>
    const int MostRefusals = 3;

    /// <summary>Parent object of all buildings and statues.</summary>
    public SceneObject contentBuildings = null!;

    /// <summary>All lots of the scene, including those that the player doesn't own.</summary>
    public LotView[] lotsView = [];

    static PlayerCityData City => Containers.Get<RuntimePlayerCityScriptable>().Data;

    static RuntimeCityReferencesScriptable References => Containers.Get<RuntimeCityReferencesScriptable>();

    readonly Listeners listeners = new();
    readonly IQueuePause[] pauses = Kinds.Make<IQueuePause>();
    readonly OneAtATime comparing = new();
    (string Action, int Times) refused;

    protected override void OnCreated() => listeners.Add<OnRefusal>(refusal =>
    {
        refused = (refusal.action, refusal.action == refused.Action ? refused.Times + 1 : 1);
        comparing.Do(Compare).Forget();
    }).Add<OnWebRequestCompleted>(answer =>
    {
        if (answer.action == refused.Action)
            refused.Times = 0;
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
    async Task Compare()
    {
        while (Containers.Get<RuntimePagesScriptable>().Data.GetCurrentPopup() == GenericErrorPopup.PageName || Array.Exists(pauses, static pause => pause.IsOn))
            await Wait.NextFrame();
        if ((refused.Times >= MostRefusals || await IsKeptOtherwise()) && !IsDestroyed)
            HelperCore.ResetGame();
    }

    static async Task<bool> IsKeptOtherwise() => await CityBuildingRequests.GetCity() is { isSuccess: true, Result.playerCity: { } kept }
        && GameJson.Write(kept) != GameJson.Write(Containers.Get<RuntimePlayerDataScriptable>().Data.playerCity);

    public void CreateCity()
    {
        References.Data.SetCityBuildingStatus(CityBuildingStatus.LOADING_CITY);
        SetLots();
        BuildingModels.Prepare(City);
        using (World.Build())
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
            yield return WaitEndOfFrame.One;
        }
        yield return WaitEndOfFrame.One;
        References.Data.SetCityBuildingStatus(CityBuildingStatus.FREE);
        References.Data.SetCityIsLoaded(true);
    }

    /// <summary>Returns whether models are still being loaded.</summary>
    /// <param name="progress">Share of the buildings that have their model, from 0 to 1.</param>
    public bool LoadingCity(out float progress)
    {
        var (all, ready) = (0, 0);
        foreach (var view in References.Data.BuildingsView)
            Count(view);
        foreach (var view in References.Data.StatueBuildingsView)
            Count(view);
        progress = all == 0 ? 1 : (float)ready / all;
        return ready < all;

        void Count(BuildingView view)
        {
            all++;
            if (view.modelComponent is not null || view.IsBuildingLoaded())
                ready++;
        }
    }
}

using static Vantor.UI.UILoadingScreen;

namespace Vantor;

/// <summary>Sends the requests that complete monuments and upgrade the statues on squares, and shows the results in the city.</summary>
public sealed class CityStatuesSystem : Component
{
    /// <summary>The seconds between the player's return to the city and the request that completes a monument.</summary>
    const float TIME_GATE_TRANSITION = 2;

    /// <summary>The seconds in which the view moves to a monument, before the view shows the whole crane.</summary>
    const float SecondsUntilCrane = 0.7f;

    readonly Listeners listeners = new();

    protected override void OnCreated()
    {
        RegisterStatueModels();
        listeners.Add<TriggerRepairBuilding>(OnRepairStatue)
            .Add<OnCompleteRepairStatue>(repaired => SetCompleteRepairedStatue(repaired.statueSaveData).Forget())
            .Add<TriggerUpgradeSquareStatue>(_ => UpgradeSquareStatue().Forget());
    }

    /// <summary>Registers the models of the large monuments and of the statues for squares, so that they can be loaded by the statue's id.</summary>
    void RegisterStatueModels()
    {
        foreach (var statue in GameData.Get<DatabaseStatueBuildingsScriptable>().RecordContainers)
        {
            var statueId = statue.Data.id;
            if (statue.Data.statueType == CollectionType.BIG_5)
                World.Assets.RegisterTemplate(statueId, parent => StatueModelComponent.Build(parent, statueId));
            else
                World.Assets.RegisterTemplate(statueId, parent => SquareStatueModelComponent.Build(parent, statueId));
        }
    }

    protected override void OnDestroyed() => listeners.RemoveAll();

    /// <summary>Starts to add a stage to a monument. Ignores the repair of other buildings.</summary>
    void OnRepairStatue(TriggerRepairBuilding repair)
    {
        if (repair.repairBuilding is not StatueBuildingView statue || GameData.CityAnimation.IsRunning)
            return;

        GameData.CityAnimation.BlockTaps();
        StartRoutine(AddStageWhenCityIsInView(statue));
    }

    /// <summary>Waits until the city is in view, and then adds the next stage to a monument. If the collection is already complete, asks the server to
    /// complete the monument instead.</summary>
    IEnumerator AddStageWhenCityIsInView(StatueBuildingView statue)
    {
        // a monument has the same id as its collection
        var isCollectionComplete = GameData.Collections.CollectionIsCompleted(statue.GetSettingBuildingId());
        if (!isCollectionComplete)
            statue.PrepareStageAnimation();

        // an invisible loading screen keeps the player from tapping meanwhile
        HelperCore.StartLoading(LoadingScreenType.INVISIBLE);
        try
        {
            // the main page has just opened. It closes again before the player sees its buttons
            const float secondsOnMainPage = 0.05f;
            yield return new WaitSeconds(secondsOnMainPage);
            if (!isCollectionComplete)
                Send(new TriggerChangePage(CityPages.EmptyPage));
            yield return new WaitSeconds(isCollectionComplete ? TIME_GATE_TRANSITION : SecondsUntilCrane);
        }
        finally
        {
            HelperCore.FinishLoading(LoadingScreenType.INVISIBLE);
        }

        if (isCollectionComplete)
            CompleteMonument(statue.statueBuildingSave!).Forget();
        else
            ShowNextStage(statue);
    }

    /// <summary>Shows how a crane adds the next stage to a monument.</summary>
    static void ShowNextStage(StatueBuildingView statue)
    {
        GameData.City.SetCityBuildingStatus(CityBuildingStatus.WAITING_FEEDBACK);
        statue.SetRepairPartStatue();
    }

    Task SetCompleteRepairedStatue(StatueBuildingSaveData statue) => CompleteMonument(statue);

    /// <summary>Asks the server to complete a monument, and shows the complete monument in the city.</summary>
    async Task CompleteMonument(StatueBuildingSaveData statue)
    {
        GameData.City.SetCityBuildingStatus(CityBuildingStatus.WAITING_REQUEST);
        var isAccepted = false;
        try
        {
            var result = await GameData.PlayerCity.RequestPostRepairStatue(statue.playerBuildingId);
            if (!result.TryGetResponse(out var response) || response.statueData is null)
                return;

            isAccepted = true;
            ShowCompleteMonument(response.statueData);
        }
        finally
        {
            // after a failed request, the player returns to the city's main page
            if (!isAccepted && World.IsRunning)
                BuildingView.ReturnToCity();
        }
    }

    /// <summary>Shows a complete monument in the city, and lets the player use the city again.</summary>
    static void ShowCompleteMonument(StatueBuildingSaveData record)
    {
        var monument = GameData.City.GetStatueBuildingViewByPlayerBuildingId(record.playerBuildingId) as StatueBuildingView;
        monument?.SetResponseRepairStatue(record);
        GameData.CityAnimation.AllowTaps();
        GameData.City.SetCityBuildingStatus(CityBuildingStatus.FREE);
    }

    /// <summary>Upgrades the statue on the selected square to the next metal.</summary>
    static async Task UpgradeSquareStatue()
    {
        if (GameData.City.SelectedBuilding is not SquareStatueBuildingView square)
            return;

        ShowSquareWithoutTaps(square);
        var isUpgraded = false;
        try
        {
            var result = await GameData.PlayerCity.RequestPostUpgradeSquareStatueBuilding(square.GetPlayerBuildingId()!);
            if (!result.TryGetResponse(out var response) || response.statueSquareBuilding is null)
                return;

            isUpgraded = true;
            var record = response.statueSquareBuilding;
            var view = GameData.City.GetBuildingViewByPlayerBuildingId(record.playerBuildingId) as SquareStatueBuildingView;
            view?.SetResponseUpgradeStatue(record, response.statueSquareData);
        }
        finally
        {
            // after a failed request, the player returns to the city's main page
            if (!isUpgraded && World.IsRunning)
                BuildingView.ReturnToCity();
        }
    }

    /// <summary>Moves the camera to a square, and blocks taps on the city until the server has answered.</summary>
    static void ShowSquareWithoutTaps(SquareStatueBuildingView square)
    {
        GameData.CityAnimation.BlockTaps();
        square.FocusBesidePanel();
        GameData.Get<RuntimePagesDelayStateScriptable>().Data.DelayTaps();
    }
}

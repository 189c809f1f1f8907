using static Vantor.UI.UILoadingScreen;

namespace Vantor;

/// <summary>Sends the requests that complete monuments and upgrade the statues on squares, and shows the results in the city.</summary>
public sealed class CityStatuesSystem : Component
{
    /// <summary>The seconds between the player's return to the city and the appearance of the crane.</summary>
    const float TIME_GATE_TRANSITION = 2;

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
        StartRoutine(AddStageAfterTransition(statue));
    }

    /// <summary>Waits until the city is in view, and then adds the next stage to a monument. If the monument is already complete, informs the server
    /// instead.</summary>
    IEnumerator AddStageAfterTransition(StatueBuildingView statue)
    {
        // an invisible loading screen keeps the player from tapping meanwhile
        HelperCore.StartLoading(LoadingScreenType.INVISIBLE);
        try
        {
            yield return new WaitSeconds(TIME_GATE_TRANSITION);
        }
        finally
        {
            HelperCore.FinishLoading(LoadingScreenType.INVISIBLE);
        }

        // a monument has the same id as its collection
        var isComplete = GameData.Collections.CollectionIsCompleted(statue.GetSettingBuildingId());
        if (isComplete)
        {
            SetCompleteRepairedStatue(statue.statueBuildingSave!).Forget();
            yield break;
        }

        GameData.City.SetCityBuildingStatus(CityBuildingStatus.WAITING_FEEDBACK);

        // hides all pages, and then shows how a crane adds the stage
        Send(new TriggerChangePage(CityPages.Transition));
        statue.SetRepairPartStatue();
    }

    /// <summary>Tells the server that a monument is complete, and shows the server's record in the city.</summary>
    async Task SetCompleteRepairedStatue(StatueBuildingSaveData statue)
    {
        GameData.City.SetCityBuildingStatus(CityBuildingStatus.WAITING_REQUEST);
        var isAccepted = false;
        try
        {
            var result = await GameData.PlayerCity.RequestPostRepairStatue(statue.playerBuildingId);
            if (!result.TryGetResponse(out var response) || response.statueData is null)
                return;

            isAccepted = true;
            var record = response.statueData;
            var monument = GameData.City.GetStatueBuildingViewByPlayerBuildingId(record.playerBuildingId) as StatueBuildingView;
            monument?.SetResponseRepairStatue(record);

            // the player can use the city again
            GameData.CityAnimation.AllowTaps();
            GameData.City.SetCityBuildingStatus(CityBuildingStatus.FREE);
        }
        finally
        {
            // this must also happen if the request has thrown an exception, but not at the end of the game
            if (!isAccepted && World.IsRunning)
                BuildingView.ReturnToCity();
        }
    }

    /// <summary>Upgrades the statue on the selected square to the next metal.</summary>
    static async Task UpgradeSquareStatue()
    {
        if (GameData.City.SelectedBuilding is not SquareStatueBuildingView square)
            return;

        GameData.CityAnimation.BlockTaps();
        square.StartEditModelFeedback();
        square.FocusModelCamera();
        GameData.Get<RuntimePagesDelayStateScriptable>().Data.SetPagesDelayState();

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
            // this must also happen if the request has thrown an exception
            if (!isUpgraded && World.IsRunning)
            {
                square.StopWaitingEffects();
                BuildingView.ReturnToCity();
            }
        }
    }
}

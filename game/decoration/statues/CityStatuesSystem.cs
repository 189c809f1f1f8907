using static Vantor.UI.UILoadingScreen;

namespace Vantor;

/// <summary>Sends the requests that complete monuments and upgrade the statues on squares, and shows the results in the city.</summary>
public sealed class CityStatuesSystem : Component
{
    const float TIME_GATE_TRANSITION = 2;

    readonly Listeners listeners = new();

    protected override void OnCreated()
    {
        foreach (var statue in GameData.Get<DatabaseStatueBuildingsScriptable>().RecordContainers)
            if (statue.Data.statueType == CollectionType.BIG_5)
                World.Assets.RegisterTemplate(statue.Data.id, parent => StatueModelComponent.Build(parent, statue.Data.id));
            else
                World.Assets.RegisterTemplate(statue.Data.id, parent => SquareStatueModelComponent.Build(parent, statue.Data.id));
        listeners.Add<TriggerRepairBuilding>(OnRepairStatue)
            .Add<OnCompleteRepairStatue>(repaired => SetCompleteRepairedStatue(repaired.statueSaveData).Forget())
            .Add<TriggerUpgradeSquareStatue>(_ => UpgradeSquareStatue().Forget());
    }

    protected override void OnDestroyed() => listeners.RemoveAll();

    void OnRepairStatue(TriggerRepairBuilding repair)
    {
        if (repair.repairBuilding is not StatueBuildingView statue || GameData.CityAnimation.IsRunning)
            return;
        GameData.CityAnimation.BlockTaps();
        StartRoutine(WaitForTransition(statue));
    }

    IEnumerator WaitForTransition(StatueBuildingView statue)
    {
        HelperCore.StartLoading(LoadingScreenType.INVISIBLE);
        try
        {
            yield return new WaitSeconds(TIME_GATE_TRANSITION);
        }
        finally
        {
            HelperCore.FinishLoading(LoadingScreenType.INVISIBLE);
        }

        if (GameData.Collections.CollectionIsCompleted(statue.GetSettingBuildingId()))
        {
            SetCompleteRepairedStatue(statue.statueBuildingSave!).Forget();
            yield break;
        }

        GameData.City.SetCityBuildingStatus(CityBuildingStatus.WAITING_FEEDBACK);
        Send(new TriggerChangePage(CityPages.Transition));
        statue.SetRepairPartStatue();
    }

    async Task SetCompleteRepairedStatue(StatueBuildingSaveData statue)
    {
        GameData.City.SetCityBuildingStatus(CityBuildingStatus.WAITING_REQUEST);
        var isDone = false;
        try
        {
            if (await GameData.PlayerCity.RequestPostRepairStatue(statue.playerBuildingId) is not { isSuccess: true, Result.statueData: { } repaired })
                return;

            isDone = true;
            (GameData.City.GetStatueBuildingViewByPlayerBuildingId(repaired.playerBuildingId) as StatueBuildingView)?.SetResponseRepairStatue(repaired);
            GameData.CityAnimation.AllowTaps();
            GameData.City.SetCityBuildingStatus(CityBuildingStatus.FREE);
        }
        finally
        {
            if (!isDone && World.IsRunning)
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
            if (await GameData.PlayerCity.RequestPostUpgradeSquareStatueBuilding(square.GetPlayerBuildingId()!)
                is not { isSuccess: true, Result: { statueSquareBuilding: { } record } result })
                return;

            isUpgraded = true;
            (GameData.City.GetBuildingViewByPlayerBuildingId(record.playerBuildingId) as SquareStatueBuildingView)
                ?.SetResponseUpgradeStatue(record, result.statueSquareData);
        }
        finally
        {
            if (!isUpgraded && World.IsRunning)
            {
                square.StopEditModelFeedback();
                BuildingView.ReturnToCity();
            }
        }
    }
}

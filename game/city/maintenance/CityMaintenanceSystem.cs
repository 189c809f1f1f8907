namespace Vantor;

/// <summary>Shows the damage in the player's own city, on houses, on the statue square and on the roads, and asks the server for new damage.</summary>
public sealed class CityMaintenanceSystem : RoadTrashMaintenanceSystem
{
    const string FIRST_TIME_PLAYER_CITY_MAINTENANCE = "first_time_player_city_maintenance";

    /// <summary>Minimum number of seconds between two requests that ask the server whether there is new damage in the city.</summary>
    const double MinSecondsBetweenRequests = 10;

    public PlayAudioData repairBuildingSound = new() { audioClip = AudioList.BUILDING_REFORM };

    readonly Listeners listeners = new();
    bool hasShownDamage, doingUpdate, isExplained;
    double nextRequestTime;

    static PlayerCityMaintenanceData CityMaintenance => GameData.Player.playerCityMaintenance;

    public override bool IsForCurrentCity => !GameData.Player.isVisitingCity;

    static bool CanInstantiate => !GameData.Player.isVisitingCity && GameData.PlayerStatus.level >= MaintenanceSettings.unlockLevel;

    static bool CheckTutorialOrFeedback => GameData.CityAnimation.IsRunning || HelperCore.HasTutorial();

    protected override void OnCreated() => listeners.Add<TriggerRepairBuildingMaintenance>(repair => RepairBuilding(repair.repairBuildingMaintenance).Forget());

    protected override void OnDestroyed() => listeners.RemoveAll();

    // --- damage

    protected override void OnStep()
    {
        if (!CanInstantiate || GameData.Pages.currentPage != CityPages.Main || !GameData.City.isCityLoaded)
            return;

        if (!hasShownDamage)
            LoadMaintenances();
        CheckEndedTime();
        if (!isExplained && HelperCore.IsFrameToUpdate() && CityPages.IsCityInView)
            CheckHowToPlay();
    }

    /// <summary>Shows all damage in the city that the player's data already contains.</summary>
    public void LoadMaintenances()
    {
        hasShownDamage = true;
        maintenancePositions = World.Scenes.FindAll<RoadMaintenanceCityObjController>();
        UpdateMaintenances();
    }

    /// <summary>
    /// Asks the server whether there is new damage, if the next damage to the houses, the statue square or the roads is due or its time is unknown.
    /// </summary>
    void CheckEndedTime()
    {
        if (doingUpdate || World.Time.UnscaledSeconds < nextRequestTime || GameData.City.HasSelectedSomething() || CheckTutorialOrFeedback)
            return;

        if (IsDue(CityMaintenance.rentHouse.nextOccurrence) || IsDue(CityMaintenance.statueSquare.nextOccurrence)
            || IsDue(CityMaintenance.roadTrash.nextOccurrence))
            SetUpdateMaintenances().Forget();
    }

    static bool IsDue(DateTime? next) => next is null || next < GameTimeController.GetServerCurrentTime();

    async Task SetUpdateMaintenances()
    {
        doingUpdate = true;
        try
        {
            var result = await SilentRequestScope.Run(CityMaintenance.RequestGetUpdateMaintenances);
            if (!result.TryGetResponse(out var answer) || IsDestroyed)
                return;
            CityMaintenance.UpdateMaintenances(answer.playerCityMaintenance);
            UpdateMaintenances();
        }
        finally
        {
            doingUpdate = false;
            nextRequestTime = World.IsRunning ? World.Time.UnscaledSeconds + MinSecondsBetweenRequests : 0;
        }
    }

    void UpdateMaintenances()
    {
        CheckRoadTrashMaintenances(CityMaintenance.roadTrash.activeMaintenance);
        CheckBuildingMaintenances();
    }

    void CheckBuildingMaintenances()
    {
        foreach (var building in GameData.City.GetAllMaintenanceBuildings())
            if (CityMaintenance.GetBuildingActiveMaintenance(building.GetPlayerBuildingId() ?? "") is null)
                building.ForceRepairBuildingMaintenance();
        foreach (var damage in (CityMaintenance.rentHouse.activeMaintenance ?? []).Concat(CityMaintenance.statueSquare.activeMaintenance ?? []))
            if (GameData.PlayerCity.GetBuildingSaveData(damage.id) is { cityBuildingStatus: BuildingStatus.NORMAL } building)
                EditBuildingToMaintenance(building);
    }

    static void EditBuildingToMaintenance(BuildingSaveData building)
    {
        building.cityBuildingStatus = BuildingStatus.MAINTENANCE;
        GameData.City.GetBuildingViewByPlayerBuildingId(building.playerBuildingId)
            ?.SetMaintenanceBuilding(static view => view.DoEndEditModelBuildingFeedback(), BuildingStatus.NONE);
    }

    /// <summary>Queues the explanation of maintenance when the player sees damage for the first time.</summary>
    void CheckHowToPlay()
    {
        isExplained = PlayerPrefs.GetInt(FIRST_TIME_PLAYER_CITY_MAINTENANCE) != 0;
        if (isExplained || !currentRoadMaintenances.Exists(IsVisibleToPlayer) && !GameData.City.GetAllMaintenanceBuildings().Exists(IsVisibleToPlayer))
            return;

        isExplained = true;
        Send(new TriggerQueuedUIPage(CityPages.MaintenanceHelp, false));
    }

    /// <summary>Returns whether the damage is far enough from the edges of the screen, so that no button covers it.</summary>
    bool IsVisibleToPlayer(Component damage)
    {
        var screenPosition = World.Cameras.WorldToScreen(damage.Object.Position);
        var screen = World.Ui.ScreenSizeInPixels;
        return new Box2(screen * 0.15f, screen * 0.85f).Contains(new(screenPosition.X, screenPosition.Y));
    }

    /// <summary>Marks the explanation of maintenance as seen.</summary>
    public static void MarkMaintenanceExplained() => PlayerPrefs.SetInt(FIRST_TIME_PLAYER_CITY_MAINTENANCE, 1);

    // --- repairs

    async Task RepairBuilding(BuildingView building)
    {
        if (GameData.CityAnimation.IsRunning)
            return;

        GameData.CityAnimation.BlockTaps();
        building.StartEditModelFeedback();

        // changes the page before the camera moves to the building, because closing the old page returns the camera to the city
        Send(new TriggerChangePage(CityPages.Transition));
        building.FocusModelCamera();
        var isRepaired = false;
        try
        {
            if (await CityMaintenance.RequestPostRepairPlayerRoadMaintenance(building.GetPlayerBuildingId() ?? "")
                is not { isSuccess: true, Result: { } answer })
                return;

            isRepaired = true;
            CityMaintenance.UpdateMaintenances(answer.playerCityMaintenance);
            building.StopEditModelFeedback();
            building.SetResponseRepairBuildingMaintenance();
            UpdateMaintenances();
        }
        finally
        {
            if (!isRepaired && World.IsRunning)
            {
                building.StopEditModelFeedback();
                BuildingView.ReturnToCity();
            }
        }
    }

    protected override async Task<bool> CleanTrash(ActiveRoadMaintenance trash)
    {
        var result = await CityMaintenance.RequestPostRepairPlayerRoadMaintenance(trash.id);
        if (!result.TryGetResponse(out var answer))
            return false;

        CityMaintenance.UpdateMaintenances(answer.playerCityMaintenance);
        Send(new TriggerAudio(repairBuildingSound));
        UpdateMaintenances();
        return true;
    }

    sealed class CityMaintenanceOneTimeHints : IOneTimeHints
    {
        public void MarkAllHintsAsSeen() => MarkMaintenanceExplained();
    }
}

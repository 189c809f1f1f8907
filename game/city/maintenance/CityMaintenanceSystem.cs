namespace Vantor;

/// <summary>Shows the damage in the player's own city, on houses, on the statue square and on the roads, and asks the server for new damage.</summary>
public sealed class CityMaintenanceSystem : RoadTrashMaintenanceSystem
{
    const string FIRST_TIME_PLAYER_CITY_MAINTENANCE = "first_time_player_city_maintenance";

    /// <summary>Minimum number of seconds between two requests that ask the server whether there is new damage in the city.</summary>
    const double MinSecondsBetweenRequests = 10;

    public PlayAudioData repairBuildingSound = new() { audioClip = AudioList.BUILDING_REFORM };

    readonly Listeners listeners = new();

    /// <summary>True after the damage that the player's data already contains was shown.</summary>
    bool hasShownDamage;

    /// <summary>True while the server is asked for new damage.</summary>
    bool doingUpdate;

    /// <summary>True after the explanation of maintenance was shown.</summary>
    bool isExplained;

    /// <summary>Earliest time for the next request that asks for new damage, in unscaled seconds.</summary>
    double nextRequestTime;

    static PlayerCityMaintenanceData CityMaintenance => GameData.Player.playerCityMaintenance;

    public override bool IsForCurrentCity => !GameData.Player.isVisitingCity;

    /// <summary>True if there can be damage in the city that is shown.</summary>
    static bool CanInstantiate => !GameData.Player.isVisitingCity && GameData.PlayerStatus.level >= MaintenanceSettings.unlockLevel;

    /// <summary>True while a tutorial or an animation is running, so that nothing else may change in the city.</summary>
    static bool CheckTutorialOrFeedback => GameData.CityAnimation.IsRunning || HelperCore.HasTutorial();

    protected override void OnCreated() => listeners.Add<TriggerRepairBuildingMaintenance>(repair => RepairBuilding(repair.repairBuildingMaintenance).Forget());

    protected override void OnDestroyed() => listeners.RemoveAll();

    // --- damage

    protected override void OnStep()
    {
        var isCityShown = GameData.Pages.currentPage == CityPages.Main && GameData.City.isCityLoaded;
        var canHaveDamage = isCityShown && CanInstantiate;
        if (!canHaveDamage)
            return;

        if (!hasShownDamage)
            LoadMaintenances();

        // asks the server for new damage when its time has come
        CheckEndedTime();

        // explains damage when the player sees some. Looks for it only in some frames, because this takes time
        if (!isExplained && HelperCore.IsFrameToUpdate() && CityPages.IsCityInView)
            CheckHowToPlay();
    }

    /// <summary>Shows all damage in the city that the player's data already contains.</summary>
    public void LoadMaintenances()
    {
        hasShownDamage = true;

        // the roads are still switched off when the player has just returned from an auction
        maintenancePositions = World.Scenes.FindAll<RoadMaintenanceCityObjController>(withInactive: true);
        ShowCurrentDamage();
    }

    /// <summary>
    /// Asks the server whether there is new damage, if the next damage to the houses, the statue square or the roads is due or its time is unknown.
    /// </summary>
    void CheckEndedTime()
    {
        if (CanRequestNewDamage && IsNewDamageDue)
            SetUpdateMaintenances().Forget();
    }

    bool CanRequestNewDamage => !doingUpdate && World.Time.UnscaledSeconds >= nextRequestTime && !IsPlayerBusy;

    static bool IsPlayerBusy => GameData.City.HasSelectedSomething() || CheckTutorialOrFeedback;

    static bool IsNewDamageDue => IsDue(CityMaintenance.rentHouse.nextOccurrence)
        || IsDue(CityMaintenance.statueSquare.nextOccurrence)
        || IsDue(CityMaintenance.roadTrash.nextOccurrence);

    static bool IsDue(DateTime? nextOccurrence) => nextOccurrence is null || nextOccurrence < GameTimeController.GetServerCurrentTime();

    /// <summary>Asks the server for new damage and shows it.</summary>
    async Task SetUpdateMaintenances()
    {
        doingUpdate = true;
        try
        {
            var result = await SilentRequestScope.Run(CityMaintenance.RequestGetUpdateMaintenances);
            if (!result.TryGetResponse(out var response) || IsDestroyed)
                return;

            CityMaintenance.UpdateMaintenances(response.playerCityMaintenance);
            ShowCurrentDamage();
        }
        finally
        {
            doingUpdate = false;
            if (World.IsRunning)
                nextRequestTime = World.Time.UnscaledSeconds + MinSecondsBetweenRequests;
        }
    }

    /// <summary>Shows the trash on the roads and the damaged buildings that the player's data contains now.</summary>
    void ShowCurrentDamage() => UpdateMaintenances();

    void UpdateMaintenances()
    {
        ShowTrash(CityMaintenance.roadTrash.activeMaintenance);
        CheckBuildingMaintenances();
    }

    static void CheckBuildingMaintenances()
    {
        RemoveOldBuildingDamage();
        ShowNewBuildingDamage();
    }

    /// <summary>Removes the damage from all buildings that aren't damaged any more.</summary>
    static void RemoveOldBuildingDamage()
    {
        foreach (var shownBuilding in GameData.City.GetAllMaintenanceBuildings())
        {
            var damage = CityMaintenance.GetBuildingActiveMaintenance(shownBuilding.GetPlayerBuildingId() ?? "");
            var isStillDamaged = damage is not null;
            if (!isStillDamaged)
                shownBuilding.ForceRepairBuildingMaintenance();
        }
    }

    /// <summary>Shows the damage of all buildings that were still intact.</summary>
    static void ShowNewBuildingDamage()
    {
        var damagedHouses = CityMaintenance.rentHouse.activeMaintenance ?? [];
        var damagedSquares = CityMaintenance.statueSquare.activeMaintenance ?? [];
        foreach (var damage in damagedHouses.Concat(damagedSquares))
        {
            var building = GameData.PlayerCity.GetBuildingSaveData(damage.id);
            if (building?.cityBuildingStatus == BuildingStatus.NORMAL)
                EditBuildingToMaintenance(building);
        }
    }

    /// <summary>Marks a building as damaged, and shows the damage.</summary>
    static void EditBuildingToMaintenance(BuildingSaveData building)
    {
        building.cityBuildingStatus = BuildingStatus.MAINTENANCE;
        var view = GameData.City.GetBuildingViewByPlayerBuildingId(building.playerBuildingId);
        view?.SetMaintenanceBuilding(callbackEndLoadModel: static view => view.DoEndEditModelBuildingFeedback(), BuildingStatus.NONE);
    }

    /// <summary>Queues the explanation of maintenance when the player sees damage for the first time.</summary>
    void CheckHowToPlay()
    {
        // the player may have seen the explanation in an earlier session
        isExplained = PlayerPrefs.GetInt(FIRST_TIME_PLAYER_CITY_MAINTENANCE) != 0;
        if (isExplained)
            return;

        var isDamageVisible = currentRoadMaintenances.Exists(IsVisibleToPlayer)
            || GameData.City.GetAllMaintenanceBuildings().Exists(IsVisibleToPlayer);
        if (!isDamageVisible)
            return;

        isExplained = true;
        Send(new TriggerQueuedUIPage(CityPages.MaintenanceHelp, canAccumulate: false));
    }

    /// <summary>Returns whether the damage is far enough from the edges of the screen, so that no button covers it.</summary>
    bool IsVisibleToPlayer(Component damage)
    {
        var screenPosition = World.Cameras.WorldToScreen(damage.Object.Position);
        var screen = World.Ui.ScreenSizeInPixels;
        var middleOfScreen = new Box2(screen * 0.15f, screen * 0.85f);
        return middleOfScreen.Contains(new(screenPosition.X, screenPosition.Y));
    }

    /// <summary>Marks the explanation of maintenance as seen.</summary>
    public static void MarkMaintenanceExplained() => PlayerPrefs.SetInt(FIRST_TIME_PLAYER_CITY_MAINTENANCE, 1);

    // --- repairs

    /// <summary>Repairs a building. If the request fails, stops the building's animation and returns to the city.</summary>
    async Task RepairBuilding(BuildingView building)
    {
        if (GameData.CityAnimation.IsRunning)
            return;

        StartRepairAnimation(building);
        var isRepaired = false;
        try
        {
            // this request repairs buildings as well as roads
            var result = await CityMaintenance.RequestPostRepairPlayerRoadMaintenance(building.GetPlayerBuildingId() ?? "");
            if (!result.TryGetResponse(out var response))
                return;

            isRepaired = true;
            CityMaintenance.UpdateMaintenances(response.playerCityMaintenance);
            building.StopWaitingEffects();
            building.SetResponseRepairBuildingMaintenance();
            ShowCurrentDamage();
        }
        finally
        {
            if (!isRepaired && World.IsRunning)
            {
                building.StopWaitingEffects();
                BuildingView.ReturnToCity();
            }
        }
    }

    /// <summary>Hides all buttons, moves the camera to the building, and starts the animation that runs until the server has answered.</summary>
    static void StartRepairAnimation(BuildingView building)
    {
        GameData.CityAnimation.BlockTaps();
        building.StartWaitingEffects();

        // changes the page before the camera moves to the building, because closing the old page returns the camera to the city
        Send(new TriggerChangePage(CityPages.EmptyPage));
        building.FocusModelCamera();
    }

    protected override async Task<bool> CleanTrash(ActiveRoadMaintenance trash)
    {
        var result = await CityMaintenance.RequestPostRepairPlayerRoadMaintenance(trash.id);
        if (!result.TryGetResponse(out var response))
            return false;

        CityMaintenance.UpdateMaintenances(response.playerCityMaintenance);
        Send(new TriggerAudio(repairBuildingSound));
        ShowCurrentDamage();
        return true;
    }

    sealed class CityMaintenanceOneTimeHints : IOneTimeHints
    {
        public void MarkAllHintsAsSeen() => MarkMaintenanceExplained();
    }
}

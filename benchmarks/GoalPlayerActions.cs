namespace Bench;

/// <summary>Counts what a simulated player has collected on the notice board.</summary>
/// <param name="settings">The game's settings.</param>
sealed class GoalProgressLog(Settings settings)
{
    public Settings Settings => settings;

    public int MissionCount { get; set; }

    /// <summary>How many auctions were played before the current daily tasks began.</summary>
    public int AuctionsBeforeTasks { get; set; }

    public DateTime? CurrentDayEnd { get; set; }

    public List<SecondBoxResult> SecondBoxes { get; } = [];
}

/// <summary>How many auctions a player needed on one day to open the second reward box, and the experience from the last of them.</summary>
sealed record SecondBoxResult(int Level, int Auctions, int AuctionExperience);

/// <summary>The actions by which a simulated player collects rewards on the notice board, and builds what a mission asks for.</summary>
static class GoalPlayerActions
{
    const double TapMinutes = 0.05, MissionMinutes = 0.15, ChangeMinutes = 0.4;

    /// <summary>The house that is built when a mission asks for any house.</summary>
    const string CottagePathId = "rent_house_cottage_path";

    public static IEnumerable<SimulatedPlayerAction> Steps =>
        [new(5, CollectMission), new(6, CollectDailyTasks), new(7, CollectSeasonTasks), new(8, CollectBigTask), new(38, BuildForMission)];

    static bool CollectMission(SimulatedPlayer simulation)
    {
        var mission = simulation.Player.GetReadOnly<PlayerMissionData>();
        if (mission.status != MissionStatus.COLLECT_REWARD)
            return false;

        simulation.GetState<GoalProgressLog>().MissionCount++;
        return simulation.TryRequest(EndpointType.PostCollectMissionReward,
            new CollectMissionRewardRequest { chapterOrder = mission.chapterOrder, missionOrder = mission.missionOrder }, MissionMinutes);
    }

    static bool CollectDailyTasks(SimulatedPlayer simulation)
    {
        var today = simulation.Player.GetReadOnly<PlayerDailyTasksData>();
        var log = simulation.GetState<GoalProgressLog>();
        if (today.validUntil != log.CurrentDayEnd)
        {
            log.CurrentDayEnd = today.validUntil;
            log.AuctionsBeforeTasks = simulation.AuctionCount;
        }

        if (today.tasks.Exists(static task => task.status == DailyTaskStatus.COMPLETED))
            return simulation.TryRequest(EndpointType.PostCollectAllDailyTask, new { }, TapMinutes);

        for (var tier = 1; tier <= today.rewardTierBoxes.Count; tier++)
            if (today.GetRewardBoxState(tier, simulation.Settings.Get<SettingsDailyTasksScriptable>().Data) == RewardBoxState.COMPLETED)
            {
                if (tier == 2)
                    log.SecondBoxes.Add(new(simulation.Player.Status.level, simulation.AuctionCount - log.AuctionsBeforeTasks, simulation.AuctionExperience));
                return simulation.TryRequest(EndpointType.PostCollectDailyTaskBox, new OpenDailyTaskBoxRequest { tier = tier }, TapMinutes);
            }

        return false;
    }

    static bool CollectSeasonTasks(SimulatedPlayer simulation)
    {
        var season = simulation.Player.GetReadOnly<PlayerTaskData>().season;
        var rules = simulation.Settings.Get<SettingsTaskScriptable>().Data.GetTaskConfigByType(TaskConfigType.SEASON)!;
        if (season.tasks.Find(static task => task.IsCompleted()) is { } task)
            return simulation.TryRequest(EndpointType.PostCompleteTask, new CollectOrReplaceTaskRequest { taskId = task.id }, TapMinutes);

        return season.CanCollectMysteryBox(rules) && season.lastCollectedDate?.Date != simulation.Now.Date
            && simulation.TryRequest(EndpointType.PostCollectBoxTask, new OpenTaskChestRequest { scope = "season" }, TapMinutes);
    }

    static bool CollectBigTask(SimulatedPlayer simulation) =>
        simulation.Player.GetReadOnly<PlayerAuctionsBigTasksData>().info.SelectMany(static set => set.bigTasks)
            .FirstOrDefault(static task => task.CanCollect()) is { } task
        && simulation.TryRequest(EndpointType.PostCompleteBigTasks, new CompleteBigTaskRequest { bigTaskId = task.id }, TapMinutes);

    /// <summary>Builds the decoration or house that the current mission asks for, and buys a lot for it if none is free.</summary>
    static bool BuildForMission(SimulatedPlayer simulation)
    {
        if (simulation.Player.GetReadOnly<PlayerMissionData>() is not { status: MissionStatus.ONGOING, type: MissionType.OWN_DECORATION_X_AMOUNT_Y } mission)
            return false;
        if (simulation.Player.City.GetFreeLotView() is not { } free)
            return simulation.Settings.Get<DatabaseLotsScriptable>().RecordContainers.Select(static lot => lot.Data)
                .Where(lot => !simulation.Player.City.HasLotSaveData(lot.id) && simulation.CanAfford(lot.costsData))
                .Any(lot => simulation.TryRequest(EndpointType.PostUnlockLot, new RequestWithLotId { lotConfigId = lot.id }, ChangeMinutes, $"buys {lot.id}"));

        var path = simulation.Settings.Get<DatabaseBuildingsScriptable>()
            .GetBuildingPathById(DecorationMissionParser.FindRequiredBuildingId(mission.@params[0]) ?? CottagePathId)!.Data;
        return simulation.CanAfford(path.buildingsData[0].initialCost)
            && simulation.TryRequest(EndpointType.PostPurchaseBuilding,
                new CreateBuildingRequest { buildingConfigId = path.id, lotConfigId = free }, ChangeMinutes, $"builds {path.buildingsData[0].id}");
    }

    public static bool IsMissionFor(SimulatedPlayer simulation, GameplayPinData pin) => IsMissionFor(simulation, MissionType.PLAY_AUCTION_ID_X, pin.id);

    public static bool IsMissionFor(SimulatedPlayer simulation, BuildingSaveData building) =>
        IsMissionFor(simulation, MissionType.UPGRADE_BUILDING_X_TO_LEVEL_Y, building.buildingConfigId);

    public static bool IsMissionFor(SimulatedPlayer simulation, MissionType type, string? target = null) =>
        simulation.Player.GetReadOnly<PlayerMissionData>() is { status: MissionStatus.ONGOING } mission
        && mission.type == type && mission.@params.FirstOrDefault() == target;
}

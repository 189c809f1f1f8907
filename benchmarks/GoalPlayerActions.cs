namespace Bench;

/// <summary>Counts what a simulated player has collected on the notice board.</summary>
/// <param name="settings">The game's settings.</param>
sealed class GoalProgressLog(Settings settings)
{
    public Settings Settings => settings;

    public int MissionCount { get; set; }

    /// <summary>How many auctions were played before the current daily tasks began.</summary>
    public int AuctionsBeforeTasks { get; private set; }

    public List<SecondBoxResult> SecondBoxes { get; } = [];

    DateTime? currentDayEnd;

    /// <summary>Stores how many auctions were played so far, if the daily tasks are new.</summary>
    public void UpdateDay(PlayerDailyTasksData dailyTasks, int auctionCount)
    {
        if (dailyTasks.validUntil == currentDayEnd)
            return;

        currentDayEnd = dailyTasks.validUntil;
        AuctionsBeforeTasks = auctionCount;
    }
}

/// <summary>How many auctions a player needed on one day to open the second reward box, and the experience from the last of them.</summary>
sealed record SecondBoxResult(int Level, int Auctions, int AuctionExperience);

/// <summary>The actions by which a simulated player collects rewards on the notice board, and builds what a mission asks for.</summary>
static class GoalPlayerActions
{
    const double TapMinutes = 0.05, MissionMinutes = 0.15;

    const string CottageId = "rent_house_cottage_path";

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

    /// <summary>Collects the rewards of all finished daily tasks. If there are none, opens the next reward box that the player has reached.</summary>
    static bool CollectDailyTasks(SimulatedPlayer simulation)
    {
        var dailyTasks = simulation.Player.GetReadOnly<PlayerDailyTasksData>();
        var log = simulation.GetState<GoalProgressLog>();
        log.UpdateDay(dailyTasks, simulation.AuctionCount);
        if (dailyTasks.tasks.Exists(static task => task.status == DailyTaskStatus.COMPLETED))
            return simulation.TryRequest(EndpointType.PostCollectAllDailyTask, new { }, TapMinutes);

        return OpenNextRewardBox(simulation, dailyTasks, log);
    }

    static bool OpenNextRewardBox(SimulatedPlayer simulation, PlayerDailyTasksData dailyTasks, GoalProgressLog log)
    {
        var rules = simulation.Settings.Get<SettingsDailyTasksScriptable>().Data;
        for (var tier = 1; tier <= dailyTasks.rewardTierBoxes.Count; tier++)
        {
            if (dailyTasks.GetRewardBoxState(tier, rules) != RewardBoxState.COMPLETED)
                continue;

            // the benchmark checks how many auctions it takes to open the second box of a day
            var auctionsToday = simulation.AuctionCount - log.AuctionsBeforeTasks;
            if (tier == 2)
                log.SecondBoxes.Add(new(simulation.Player.Status.level, auctionsToday, simulation.AuctionExperience));
            return simulation.TryRequest(EndpointType.PostCollectDailyTaskBox, new OpenDailyTaskBoxRequest { tier = tier }, TapMinutes);
        }

        return false;
    }

    /// <summary>Collects the reward of a finished season task. If there is none, opens the mystery box for several finished tasks, at most once a
    /// day.</summary>
    static bool CollectSeasonTasks(SimulatedPlayer simulation)
    {
        var season = simulation.Player.GetReadOnly<PlayerTaskData>().season;
        var finishedTask = season.tasks.Find(static task => task.IsCompleted());
        if (finishedTask is not null)
            return simulation.TryRequest(EndpointType.PostCompleteTask, new CollectOrReplaceTaskRequest { taskId = finishedTask.id }, TapMinutes);

        var rules = simulation.Settings.Get<SettingsTaskScriptable>().Data.GetTaskConfigByType(TaskConfigType.SEASON)!;
        var hasOpenedBoxToday = season.lastCollectedDate?.Date == simulation.Now.Date;
        if (hasOpenedBoxToday || !season.CanCollectMysteryBox(rules))
            return false;

        return simulation.TryRequest(EndpointType.PostCollectBoxTask, new OpenTaskChestRequest { scope = "season" }, TapMinutes);
    }

    static bool CollectBigTask(SimulatedPlayer simulation)
    {
        var bigTasks = simulation.Player.GetReadOnly<PlayerAuctionsBigTasksData>().info.SelectMany(static set => set.bigTasks);
        var finishedTask = bigTasks.FirstOrDefault(static task => task.CanCollect());
        return finishedTask is not null
            && simulation.TryRequest(EndpointType.PostCompleteBigTasks, new CompleteBigTaskRequest { bigTaskId = finishedTask.id }, TapMinutes);
    }

    /// <summary>Builds the decoration or house that the current mission asks for. If no lot is free, buys one first.</summary>
    static bool BuildForMission(SimulatedPlayer simulation)
    {
        var mission = simulation.Player.GetReadOnly<PlayerMissionData>();
        if (mission.status != MissionStatus.ONGOING || mission.type != MissionType.OWN_DECORATION_X_AMOUNT_Y)
            return false;

        var freeLotId = simulation.Player.City.GetFreeLotView();
        if (freeLotId is null)
            return CityPlayerActions.BuyAffordableLot(simulation);

        // if the mission asks for any house, the player builds a cottage
        var wantedBuilding = mission.@params[0];
        var buildingId = DecorationMissionParser.FindRequiredBuildingId(wantedBuilding) ?? CottageId;
        var building = simulation.Settings.Get<DatabaseBuildingsScriptable>().GetBuildingPathById(buildingId)!.Data;
        return simulation.CanAfford(building.buildingsData[0].initialCost) && CityPlayerActions.TryBuild(simulation, building, freeLotId);
    }

    public static bool IsMissionFor(SimulatedPlayer simulation, GameplayPinData pin) => IsMissionFor(simulation, MissionType.PLAY_AUCTION_ID_X, pin.id);

    public static bool IsMissionFor(SimulatedPlayer simulation, BuildingSaveData building) =>
        IsMissionFor(simulation, MissionType.UPGRADE_BUILDING_X_TO_LEVEL_Y, building.buildingConfigId);

    /// <summary>Returns whether the current mission is of this type and has this target, such as the id of a building.</summary>
    public static bool IsMissionFor(SimulatedPlayer simulation, MissionType type, string? target = null)
    {
        var mission = simulation.Player.GetReadOnly<PlayerMissionData>();
        return mission.status == MissionStatus.ONGOING && mission.type == type && mission.@params.FirstOrDefault() == target;
    }
}

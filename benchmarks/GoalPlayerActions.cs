namespace Bench;

/// <summary>What a simulated player has collected on the notice board.</summary>
/// <param name="settings">The game's settings.</param>
sealed class GoalProgressLog(Settings settings)
{
    public Settings Settings => settings;

    public int Missions { get; set; }

    /// <summary>Number of auctions played before the current daily tasks were set.</summary>
    public int AuctionsBeforeTasks { get; set; }

    public DateTime? Day { get; set; }

    public List<SecondBoxResult> SecondBoxes { get; } = [];
}

/// <summary>The number of auctions that a player needed on a day to open the second box, and the experience that the last of them brought.</summary>
sealed record SecondBoxResult(int Level, int Auctions, int AuctionExperience);

/// <summary>How a simulated player collects rewards on the notice board, and builds what a mission asks for.</summary>
static class GoalPlayerActions
{
    const double Tap = 0.05, Mission = 0.15, Change = 0.4;

    /// <summary>The house that is built when a mission asks for any house.</summary>
    const string Cottage = "rent_house_cottage_path";

    public static IEnumerable<SimulatedPlayerAction> Steps =>
        [new(5, CollectMission), new(6, CollectToday), new(7, CollectSeason), new(8, CollectBigTask), new(38, Build)];

    static bool CollectMission(SimulatedPlayer life)
    {
        var mission = life.Player.GetReadOnly<PlayerMissionData>();
        if (mission.status != MissionStatus.COLLECT_REWARD)
            return false;
        life.GetState<GoalProgressLog>().Missions++;
        return life.TryRequest(EndpointType.PostCollectMissionReward,
            new CollectMissionRequest { chapterOrder = mission.chapterOrder, missionOrder = mission.missionOrder }, Mission);
    }

    static bool CollectToday(SimulatedPlayer life)
    {
        var (today, diary) = (life.Player.GetReadOnly<PlayerDailyTasksData>(), life.GetState<GoalProgressLog>());
        if (today.validUntil != diary.Day)
            (diary.Day, diary.AuctionsBeforeTasks) = (today.validUntil, life.AuctionCount);
        if (today.tasks.Exists(static task => task.status == DailyTaskStatus.COMPLETED))
            return life.TryRequest(EndpointType.PostCollectAllDailyTask, new { }, Tap);
        for (var tier = 1; tier <= today.rewardTierBoxes.Count; tier++)
            if (today.GetRewardBoxState(tier, life.Settings.Get<SettingsDailyTasksScriptable>().Data) == RewardBoxState.COMPLETED)
            {
                if (tier == 2)
                    diary.SecondBoxes.Add(new(life.Player.Status.level, life.AuctionCount - diary.AuctionsBeforeTasks, life.AuctionExperience));
                return life.TryRequest(EndpointType.PostCollectDailyTaskBox, new CollectDailyBoxRequest { tier = tier }, Tap);
            }
        return false;
    }

    static bool CollectSeason(SimulatedPlayer life)
    {
        var (season, rules) = (life.Player.GetReadOnly<PlayerTaskData>().season,
            life.Settings.Get<SettingsTaskScriptable>().Data.GetTaskConfigByType(TaskConfigType.SEASON)!);
        if (season.tasks.Find(static task => task.IsCompleted()) is { } task)
            return life.TryRequest(EndpointType.PostCompleteTask, new CollectTaskRequest { taskId = task.id }, Tap);
        return season.CanCollectMysteryBox(rules) && season.lastCollectedDate?.Date != life.Now.Date
            && life.TryRequest(EndpointType.PostCollectBoxTask, new CollectChestRequest { scope = "season" }, Tap);
    }

    static bool CollectBigTask(SimulatedPlayer life) =>
        life.Player.GetReadOnly<PlayerAuctionsBigTasksData>().info.SelectMany(static set => set.bigTasks)
            .FirstOrDefault(static task => task.CanCollect()) is { } task
        && life.TryRequest(EndpointType.PostCompleteBigTasks, new CompleteBigTaskRequest { bigTaskId = task.id }, Tap);

    /// <summary>Builds the decoration or house that the current mission asks for, and buys a lot for it if none is free.</summary>
    static bool Build(SimulatedPlayer life)
    {
        if (life.Player.GetReadOnly<PlayerMissionData>() is not { status: MissionStatus.ONGOING, type: MissionType.OWN_DECORATION_X_AMOUNT_Y } mission)
            return false;
        if (life.Player.City.GetFreeLotView() is not { } free)
            return life.Settings.Get<DatabaseLotsScriptable>().Containers.Select(static lot => lot.Data)
                .Where(lot => !life.Player.City.HasLotSaveData(lot.id) && life.CanAfford(lot.costsData))
                .Any(lot => life.TryRequest(EndpointType.PostUnlockLot, new LotRequest { lotConfigId = lot.id }, Change, $"buys {lot.id}"));
        var path = life.Settings.Get<DatabaseBuildingsScriptable>()
            .GetBuildingPathById(DecorationMissionParser.FindBuildingPathId(mission.@params[0]) ?? Cottage)!.Data;
        return life.CanAfford(path.buildingsData[0].initialCost)
            && life.TryRequest(EndpointType.PostPurchaseBuilding,
                new CreateBuildingRequest { buildingConfigId = path.id, lotConfigId = free }, Change, $"builds {path.buildingsData[0].id}");
    }

    public static bool IsMissionFor(SimulatedPlayer life, GameplayPinData pin) => IsMissionFor(life, MissionType.PLAY_AUCTION_ID_X, pin.id);

    public static bool IsMissionFor(SimulatedPlayer life, BuildingSaveData building) =>
        IsMissionFor(life, MissionType.UPGRADE_BUILDING_X_TO_LEVEL_Y, building.buildingConfigId);

    public static bool IsMissionFor(SimulatedPlayer life, MissionType type, string? what = null) =>
        life.Player.GetReadOnly<PlayerMissionData>() is { status: MissionStatus.ONGOING } mission
        && mission.type == type && mission.@params.FirstOrDefault() == what;
}

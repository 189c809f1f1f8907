namespace Bench;

/// <summary>What a simulated player has collected on the notice board.</summary>
/// <param name="settings">The game's settings.</param>
sealed class GoalDiary(Settings settings)
{
    public Settings Settings => settings;

    public int Missions { get; set; }

    /// <summary>Number of auctions played before the current daily tasks were set.</summary>
    public int AuctionsBefore { get; set; }

    public DateTime? Day { get; set; }

    public List<SecondBox> SecondBoxes { get; } = [];
}

/// <summary>The number of auctions that a player needed on a day to open the second box, and the experience that the last of them brought.</summary>
sealed record SecondBox(int Level, int Auctions, int AuctionExperience);

/// <summary>How a simulated player collects rewards on the notice board, and builds what a mission asks for.</summary>
static class GoalSteps
{
    const double Tap = 0.05, Mission = 0.15, Change = 0.4;

    /// <summary>The house that is built when a mission asks for any house.</summary>
    const string Cottage = "rent_house_cottage_path";

    public static IEnumerable<LifeStep> Steps => [new(5, CollectMission), new(6, CollectToday), new(7, CollectSeason), new(8, CollectBigTask), new(38, Build)];

    static bool CollectMission(Life life)
    {
        var mission = life.Player.Look<PlayerMissionData>();
        if (mission.status != MissionStatus.COLLECT_REWARD)
            return false;
        life.Get<GoalDiary>().Missions++;
        return life.Try(EndpointType.PostCollectMissionReward, new CollectMissionRequest { chapterOrder = mission.chapterOrder, missionOrder = mission.missionOrder }, Mission);
    }

    static bool CollectToday(Life life)
    {
        var (today, diary) = (life.Player.Look<PlayerDailyTasksData>(), life.Get<GoalDiary>());
        if (today.validUntil != diary.Day)
            (diary.Day, diary.AuctionsBefore) = (today.validUntil, life.Auctions);
        if (today.tasks.Exists(static task => task.status == DailyTaskStatus.COMPLETED))
            return life.Try(EndpointType.PostCollectAllDailyTask, new { }, Tap);
        for (var tier = 1; tier <= today.rewardTierBoxes.Count; tier++)
            if (today.GetRewardBoxState(tier, life.Settings.Get<SettingsDailyTasksScriptable>().Data) == RewardBoxState.COMPLETED)
            {
                if (tier == 2)
                    diary.SecondBoxes.Add(new(life.Player.Status.level, life.Auctions - diary.AuctionsBefore, life.AuctionExperience));
                return life.Try(EndpointType.PostCollectDailyTaskBox, new CollectDailyBoxRequest { tier = tier }, Tap);
            }
        return false;
    }

    static bool CollectSeason(Life life)
    {
        var (season, rules) = (life.Player.Look<PlayerTaskData>().season, life.Settings.Get<SettingsTaskScriptable>().Data.GetTaskConfigByType(TaskConfigType.SEASON)!);
        if (season.tasks.Find(static task => task.IsCompleted()) is { } task)
            return life.Try(EndpointType.PostCompleteTask, new CollectTaskRequest { taskId = task.id }, Tap);
        return season.CanCollectMysteryBox(rules) && season.lastCollectedDate?.Date != life.Now.Date && life.Try(EndpointType.PostCollectBoxTask, new CollectChestRequest { scope = "season" }, Tap);
    }

    static bool CollectBigTask(Life life) => life.Player.Look<PlayerAuctionsBigTasksData>().info.SelectMany(static set => set.bigTasks).FirstOrDefault(static task => task.CanCollect()) is { } task
        && life.Try(EndpointType.PostCompleteBigTasks, new CompleteBigTaskRequest { bigTaskId = task.id }, Tap);

    /// <summary>Builds the decoration or house that the current mission asks for, and buys a lot for it if none is free.</summary>
    static bool Build(Life life)
    {
        if (life.Player.Look<PlayerMissionData>() is not { status: MissionStatus.ONGOING, type: MissionType.OWN_DECORATION_X_AMOUNT_Y } mission)
            return false;
        if (life.Player.City.GetFreeLotView() is not { } free)
            return life.Settings.Get<DatabaseLotsScriptable>().Containers.Select(static lot => lot.Data).Where(lot => !life.Player.City.HasLotSaveData(lot.id) && life.CanSpare(lot.costsData))
                .Any(lot => life.Try(EndpointType.PostUnlockLot, new LotRequest { lotConfigId = lot.id }, Change, $"buys {lot.id}"));
        var path = life.Settings.Get<DatabaseBuildingsScriptable>().GetBuildingPathById(DecorationGoal.FindPath(mission.@params[0]) ?? Cottage)!.Data;
        return life.CanSpare(path.buildingsData[0].initialCost)
            && life.Try(EndpointType.PostPurchaseBuilding, new CreateBuildingRequest { buildingConfigId = path.id, lotConfigId = free }, Change, $"builds {path.buildingsData[0].id}");
    }

    public static bool AsksFor(Life life, GameplayPinData pin) => AsksFor(life, MissionType.PLAY_AUCTION_ID_X, pin.id);

    public static bool AsksFor(Life life, BuildingSaveData building) => AsksFor(life, MissionType.UPGRADE_BUILDING_X_TO_LEVEL_Y, building.buildingConfigId);

    public static bool AsksFor(Life life, MissionType type, string? what = null) =>
        life.Player.Look<PlayerMissionData>() is { status: MissionStatus.ONGOING } mission && mission.type == type && mission.@params.FirstOrDefault() == what;
}

namespace Vantor;

/// <summary>The notice board to look at: ./play --page board_missions, board_collect, board_waiting, board_today, board_season, chapter_end, chapter_new, chapters.</summary>
static class SampleGoals
{
    static RewardValueDataWithString Reward(EnumType type, string subType, int value) => new() { rewardType = type, rewardSubType = subType, value = value };

    public static void Register(World world)
    {
        Mission("board_missions", 3, 2, 1, MissionStatus.ONGOING, static () => HubTasksController.Open(HubTasksTab.MISSIONS));
        Mission("board_collect", 2, 5, 1, MissionStatus.COLLECT_REWARD, static () => HubTasksController.Open(HubTasksTab.MISSIONS));
        Mission("board_waiting", 5, 1, 0, MissionStatus.WAITING_LEVEL, static () => HubTasksController.Open(HubTasksTab.MISSIONS));
        Mission("chapter_end", 4, 6, 2, MissionStatus.COLLECT_REWARD, static () => Send(new TriggerOpenPopup(MissionChapterCompletedMenu.PageName)));
        Mission("chapter_new", 5, 1, 0, MissionStatus.ONGOING, static () => Send(new TriggerOpenPopup(MissionChapterUnlockedMenu.PageName)));
        Mission("chapters", 4, 2, 0, MissionStatus.ONGOING, static () => Send(new TriggerOpenPopup(MissionChaptersPageView.PageName)));
        Page("board_today", static player => player.playerDailyTasks = Today(), HubTasksTab.TASKS);
        Page("board_finds", static player => player.playerAuctionsBigTasks = Finds(2), HubTasksTab.BIG_TASKS);
        Page("board_vault_open", static player => player.playerAuctionsBigTasks = Finds(3), HubTasksTab.BIG_TASKS);
        Page("board_season", static player => player.playerTasks.season = Season(), HubTasksTab.SEASON_TASKS);

        void Page(string name, Action<PlayerData> prepare, HubTasksTab tab) => SamplePage.Register(world, name, player =>
        {
            player.playerStatus.level = 12;
            prepare(player);
        }, () => HubTasksController.Open(tab));

        void Mission(string name, int chapter, int order, int progress, MissionStatus status, Action open) => SamplePage.Register(world, name, player =>
        {
            player.playerStatus.level = 12;
            var mission = Containers.Get<SettingsMissionsScriptable>().Data.GetMissionByOrder(chapter, order)!;
            player.playerMission = new()
            {
                chapterOrder = chapter,
                missionOrder = order,
                progress = progress,
                goal = mission.goal,
                @params = mission.@params,
                status = status,
                type = mission.type,
                contextLocalization = mission.contextLocalization,
            };
        }, open);
    }

    static PlayerDailyTasksData Today()
    {
        var range = Containers.Get<SettingsDailyTasksScriptable>().Data.dailyTasks[1];
        return new()
        {
            points = 50,
            tierCollected = [1],
            rewardTierBoxes = [.. range.rewardTierBoxes],
            validUntil = GameTimeController.GetServerCurrentTime().AddHours(7.4),
            tasks = [.. range.tasksData.Take(6).Select(static (task, index) => new DailyTaskSaveData
            {
                id = $"today-{index}",
                type = task.type,
                order = task.order,
                goal = task.goal,
                points = task.points,
                @params = task.@params,
                rewardQualityId = "levels_10",
                progress = index < 3 ? task.goal : Math.Min(index % 3, task.goal - 1),
                status = index < 3 ? DailyTaskStatus.COMPLETED : DailyTaskStatus.ONGOING,
            })],
        };
    }

    /// <summary>The tasks before the second find: one is collected, one can be, and one is open.</summary>
    static PlayerAuctionsBigTasksData Finds(int order)
    {
        var pin = Containers.Get<SettingsMapGameplayPinsScriptable>().Data.Big5OnMap.First();
        var id = pin.GetBigTaskIdByAuctionOrder(order)!;
        return new()
        {
            info =
            [
                new()
                {
                    gameplayPinId = pin.id,
                    bigTasksId = id,
                    auctionOrder = order,
                    bigTasks = [.. Containers.Get<SettingsAuctionBigTasksScriptable>().Data.GetAuctionBigTasksConfig(id)!.bigTasks.Select(static task => new BigTaskData
                    {
                        id = $"find-{task.order}",
                        order = task.order,
                        bigTaskType = task.bigTaskType,
                        parameters = task.parameters,
                        goal = task.goal,
                        progress = task.order == 3 ? 0 : task.goal,
                        collected = task.order == 1,
                    })],
                },
            ],
        };
    }

    static TasksData Season() => new()
    {
        amountCompleted = 2,
        validUntil = GameTimeController.GetServerCurrentTime().AddHours(7.4),
        tasks = [.. new (string, string, int, int)[] { ("play_band", "MEDIUM", 2, 2), ("haul_category", "toys", 0, 1), ("materials", "BRICK", 4, 6), ("sell_rarity", "HIGH", 1, 3), ("repair", "", 2, 5) }
            .Select(static (task, index) => new TaskSaveData
            {
                id = $"season-{index}",
                taskConfigId = task.Item1,
                extra = task.Item2,
                progress = task.Item3,
                goal = task.Item4,
                rewards = index < 4 ? [Reward(EnumType.SEASONPOINTS, "SEASONPOINTS", 45), Reward(EnumType.STATUS, "EXPERIENCE", 10)]
                    : [Reward(EnumType.SEASONPOINTS, "SEASONPOINTS", 100), Reward(EnumType.STATUS, "EXPERIENCE", 20), Reward(EnumType.CURRENCY, "POWER_UP_CALCULATOR", 1), Reward(EnumType.CURRENCY, "HC", 2)],
            })],
    };
}

using static Vantor.EndpointType;

namespace Tests.Server;

/// <summary>Tests missions, daily tasks, season tasks and big tasks: how they are created, counted and rewarded.</summary>
public sealed class GoalOperationsTests : OperationsTest
{
    static readonly SettingsMissionsData missionSettings = settings.Get<SettingsMissionsScriptable>().Data;

    PlayerMissionData CurrentMission => Player.Get<PlayerMissionData>();

    PlayerDailyTasksData DailyTasks => Player.Get<PlayerDailyTasksData>();

    TasksData SeasonTasks => Player.Get<PlayerTaskData>().season;

    /// <summary>Sends any request, because the server creates missing goals with each one.</summary>
    void SendAnyRequest() => SendRequest<GameResponseBase>(PostCollectAllDailyTask);

    void ReportEvent(PlayerEvent playerEvent) => endpoints.RunOperationWithFeatureUpdates(Player, Now, () =>
    {
        Player.ReportEvent(playerEvent);
        return new object();
    });

    /// <summary>Sets the player's level and makes all buildings available, so that tasks for them are created.</summary>
    void ActivateBuildings(int level)
    {
        Player.Status.level = level;
        foreach (var building in Player.City.buildingsData)
            building.cityBuildingStatus = BuildingStatus.NORMAL;
        SendAnyRequest();
    }

    [Fact]
    public void Missions_follow_one_another_and_each_is_paid_once()
    {
        SendAnyRequest();
        Assert.Equal((1, 1, MissionStatus.ONGOING, 0),
            (CurrentMission.chapterOrder, CurrentMission.missionOrder, CurrentMission.status, CurrentMission.progress));
        var (coins, request) = (Player.Wallet.sc, new CollectMissionRewardRequest { chapterOrder = 1, missionOrder = 1 });
        SendRequest<GameResponseBase>(PostCollectMissionReward, request);
        Assert.Equal((coins, 1), (Player.Wallet.sc, CurrentMission.missionOrder));

        ReportEvent(new ItemCleanedEvent(GiveItem("wing_armchair")));
        Assert.Equal(MissionStatus.COLLECT_REWARD, CurrentMission.status);
        MarkAllAdsWatched();
        AssertRefused(PostCollectMissionReward, new CollectMissionRewardRequest { chapterOrder = 1, missionOrder = 1, watchedAd = true });
        SendRequest<GameResponseBase>(PostCollectMissionReward, request);
        SendRequest<GameResponseBase>(PostCollectMissionReward, request);
        Assert.Equal((coins + 80, 2, MissionStatus.ONGOING), (Player.Wallet.sc, CurrentMission.missionOrder, CurrentMission.status));
    }

    [Fact]
    public void Mission_chapter_waits_for_its_level_and_contains_only_tracked_goals()
    {
        (CurrentMission.chapterOrder, CurrentMission.missionOrder, CurrentMission.status) = (1, 6, MissionStatus.COLLECT_REWARD);
        SendRequest<GameResponseBase>(PostCollectMissionReward, new CollectMissionRewardRequest { chapterOrder = 1, missionOrder = 6 });
        Assert.Equal((2, 1, MissionStatus.WAITING_LEVEL), (CurrentMission.chapterOrder, CurrentMission.missionOrder, CurrentMission.status));
        Player.Status.level = 4;
        SendAnyRequest();
        Assert.Equal(MissionStatus.ONGOING, CurrentMission.status);

        Player.Status.level = 60;
        var (seenTypes, last) = (new HashSet<MissionType>(), missionSettings.chapters[^1].order);
        while (CurrentMission.status != MissionStatus.ENDED)
        {
            seenTypes.Add(CurrentMission.type);
            (CurrentMission.progress, CurrentMission.status) = (CurrentMission.goal, MissionStatus.COLLECT_REWARD);
            SendRequest<GameResponseBase>(PostCollectMissionReward,
                new CollectMissionRewardRequest { chapterOrder = CurrentMission.chapterOrder, missionOrder = CurrentMission.missionOrder });
        }
        Assert.Equal((last, missionSettings.chapters[^1].GetLastMission().order), (CurrentMission.chapterOrder, CurrentMission.missionOrder));
        Assert.All(seenTypes, static type => Assert.True(GoalTracker.IsGoalKindTracked(type)));
        Assert.All(missionSettings.chapters, static chapter => Assert.True(GoalTracker.IsGoalKindTracked(chapter.GetLastMission().type)));
    }

    [Fact]
    public void GoalTracker_supports_every_type_of_goal()
    {
        Enum[] all = [.. Enum.GetValues<MissionType>(), .. Enum.GetValues<TaskType>(), .. Enum.GetValues<DailyTaskType>(), .. Enum.GetValues<BigTaskType>()];
        // every type must be counted, except for DAILY_LOGIN, which is complete when the day's tasks are created
        Assert.All(all,
            static kind => Assert.True(GoalTracker.IsGoalKindTracked(kind) || Convert.ToInt32(kind) < 0 || kind is DailyTaskType.DAILY_LOGIN, $"{kind}"));
    }

    [Fact]
    public void New_day_pays_completed_daily_tasks_and_replaces_all_tasks()
    {
        ActivateBuildings(12);
        var (first, ids) = (DailyTasks.tasks.ConvertAll(static task => task.type), DailyTasks.tasks.ConvertAll(static task => task.id));
        Assert.Equal((DailyTaskType.DAILY_LOGIN, DailyTasks.tasks.Count, DailyTasks.tasks.Count), (first[0], first.Distinct().Count(), ids.Distinct().Count()));
        // the day must have seven tasks: one for the login, one about purchases, and five others
        Assert.Equal(7, DailyTasks.tasks.Count);
        Assert.Contains(first,
            static type => type is DailyTaskType.PLAY_AUCTION_X or DailyTaskType.PLAY_AUCTION_WIN_X_UNITS or DailyTaskType.PLAY_AUCTION_WIN_X_ITEMS);
        var login = DailyTasks.tasks[0].id;
        foreach (var task in DailyTasks.tasks.Skip(1).Take(4))
            (task.progress, task.status) = (task.goal, DailyTaskStatus.COMPLETED);
        var (coins, gems) = (Player.Wallet.sc, Player.Wallet.hc);

        Now = Now.AddDays(1);
        var response = SendRequest<GameResponseBase>(PostCollectDailyTask, new CollectOrReplaceTaskRequest { taskId = login });
        Assert.Equal(coins + 5 * 220, Player.Wallet.sc);
        Assert.True(Player.Wallet.hc > gems);
        Assert.Empty(DailyTasks.tasks.Select(static task => task.id).Intersect(ids));
        Assert.NotEqual(first.Order(), DailyTasks.tasks.Select(static task => task.type).Order());
        Assert.Equal((0, 0), (DailyTasks.points, DailyTasks.tierCollected.Count));
        Assert.True(DailyTasks.validUntil > Now);
        Assert.Equal(200, response.requestCode);
        // the mystery boxes must be delivered when the game loads the player's data, and only once
        Assert.Equal(["daily_box_1", "daily_box_2", "daily_box_3"],
            SendRequest<PlayerData>(GetPlayerGameState).mysteryboxData.Select(static box => box.mysteryboxConfigId));
        Assert.Empty(SendRequest<PlayerData>(GetPlayerGameState).mysteryboxData);
        Assert.Equal(coins + 5 * 220, Player.Wallet.sc);
    }

    [Theory]
    [InlineData(SamplePlayerProgress.Middle, MissionStatus.ONGOING)]
    [InlineData(SamplePlayerProgress.Full, MissionStatus.COLLECT_REWARD)]
    public void Sample_players_have_tasks_in_every_state(SamplePlayerProgress progress, MissionStatus expected)
    {
        Player = new Player("bea", database, 7);
        new NewPlayerFactory(settings, progress).CreatePlayerIfMissing(Player, Now);
        endpoints.RunOperationWithFeatureUpdates(Player, Now, static () => "");
        var currentMission = settings.Get<SettingsMissionsScriptable>().Data.GetMissionByOrder(CurrentMission.chapterOrder, CurrentMission.missionOrder)!;
        Assert.Equal((expected, currentMission.goal, currentMission.contextLocalization),
            (CurrentMission.status, CurrentMission.goal, CurrentMission.contextLocalization));
        Assert.Equal([DailyTaskStatus.ONGOING, DailyTaskStatus.COMPLETED, DailyTaskStatus.COLLECTED],
            DailyTasks.tasks.Select(static task => task.status).Distinct().Order());
        Assert.Contains(SeasonTasks.tasks, static task => task.IsCompleted());
        Assert.Contains(SeasonTasks.tasks, static task => !task.IsCompleted());
        // only the player in the middle of the game has a last big task to collect; the other one has already won all items
        Assert.Equal(progress == SamplePlayerProgress.Middle, Player.Get<PlayerAuctionsBigTasksData>().info
            .Exists(static group => group.bigTasks.Count(static task => task.CanCollect()) == 1 && group.GetAmountToComplete() == 1));
    }

    [Fact]
    public void Daily_task_box_opens_only_once_and_with_enough_points()
    {
        ActivateBuildings(12);
        SendRequest<GameResponseBase>(PostCollectDailyTaskBox, new OpenDailyTaskBoxRequest { tier = 1 });
        Assert.Empty(Player.OpenedMysteryBoxes);
        DailyTasks.points = 50;
        foreach (var tier in (int[])[2, 2, 3, 0, 9])
            SendRequest<GameResponseBase>(PostCollectDailyTaskBox, new OpenDailyTaskBoxRequest { tier = tier });
        Assert.Equal("daily_box_2", Assert.Single(Player.OpenedMysteryBoxes).mysteryboxConfigId);
    }

    [Fact]
    public void Season_chest_opens_after_five_tasks_and_replacing_a_task_costs_gems()
    {
        ActivateBuildings(12);
        Assert.Equal([Difficult.EASY, Difficult.EASY, Difficult.MEDIUM, Difficult.MEDIUM, Difficult.HARD],
            SeasonTasks.tasks.Select(static task => task.difficulty));
        var (old, gems) = (SeasonTasks.tasks[2], Player.Wallet.hc);
        var other = SendRequest<ReplacePlayerTaskResponse>(PostReplaceTask, new CollectOrReplaceTaskRequest { taskId = old.id }).newTask!;
        Assert.Equal((gems - 5, old.difficulty), (Player.Wallet.hc, other.difficulty));
        Assert.NotEqual(old.taskConfigId, other.taskConfigId);
        Assert.Same(other, SeasonTasks.tasks[2]);
        // replaces the same task again, as if the first response had been lost; this must cost nothing
        Assert.Contains(SendRequest<ReplacePlayerTaskResponse>(PostReplaceTask, new CollectOrReplaceTaskRequest { taskId = old.id }).newTask,
            SeasonTasks.tasks);
        Assert.Equal(gems - 5, Player.Wallet.hc);

        foreach (var task in SeasonTasks.tasks.ToArray())
        {
            SendRequest<GameResponseBase>(PostCompleteTask, new CollectOrReplaceTaskRequest { taskId = task.id });
            Assert.Contains(task, SeasonTasks.tasks);
            task.progress = task.goal;
            // tries to replace a completed task, which must stay
            Assert.Same(task, SendRequest<ReplacePlayerTaskResponse>(PostReplaceTask, new CollectOrReplaceTaskRequest { taskId = task.id }).newTask);
            SendRequest<GameResponseBase>(PostCollectBoxTask, new OpenTaskChestRequest { scope = "season" });
            Assert.Empty(Player.OpenedMysteryBoxes);
            SendRequest<GameResponseBase>(PostCompleteTask, new CollectOrReplaceTaskRequest { taskId = task.id });
            SendRequest<GameResponseBase>(PostCompleteTask, new CollectOrReplaceTaskRequest { taskId = task.id });
        }
        Assert.Equal((0, 5), (SeasonTasks.tasks.Count, SeasonTasks.amountCompleted));
        SendRequest<GameResponseBase>(PostCollectBoxTask, new OpenTaskChestRequest { scope = "season" });
        SendRequest<GameResponseBase>(PostCollectBoxTask, new OpenTaskChestRequest { scope = "season" });
        Assert.Equal("bronze_box", Assert.Single(Player.OpenedMysteryBoxes).mysteryboxConfigId);
        Assert.Equal(0, SeasonTasks.amountCompleted);
        Now = Now.AddDays(1);
        SendAnyRequest();
        Assert.Equal(5, SeasonTasks.tasks.Count);
    }

    [Fact]
    public void Uncollected_season_task_and_its_chest_are_paid_when_the_day_ends()
    {
        ActivateBuildings(12);
        SeasonTasks.amountCompleted = 4;
        SeasonTasks.tasks[4].progress = SeasonTasks.tasks[4].goal;
        Player.Inventory.itemsLimitCount = Player.Inventory.itemsData.Count;
        var item = Player.RemoveItem(Player.Inventory.itemsData[0].playerItemId);
        Now = Now.AddDays(1);
        // returns an item to the storage, which must work although the chest's items have taken its slot
        endpoints.RunOperationWithFeatureUpdates(Player, Now, () =>
        {
            Player.ReturnItemToStorage(item);
            return "";
        });
        Assert.True(Player.Inventory.HasExceededLimit());
        Assert.Throws<ApiException>(() => Player.ReturnItemToStorage(item));
        Assert.Equal((0, 5), (SeasonTasks.amountCompleted, SeasonTasks.tasks.Count));
        Assert.Equal("bronze_box",
            Assert.Single(SendRequest<PlayerData>(GetPlayerGameState).mysteryboxData, static box => box.mysteryboxConfigId == "bronze_box").mysteryboxConfigId);
    }

    [Fact]
    public void Completing_all_big_tasks_unlocks_a_Big_5_auction_and_new_tasks()
    {
        SendAnyRequest();
        Assert.Empty(Player.Get<PlayerAuctionsBigTasksData>().info);
        // raises the player's level within a request, which must create the first big tasks
        endpoints.RunOperationWithFeatureUpdates(Player, Now, () => Player.Status.level = 10);
        var group = Assert.Single(Player.Get<PlayerAuctionsBigTasksData>().info);
        Assert.Equal((1, "lost_temple_tasks_1", 3), (group.auctionOrder, group.bigTasksId, group.bigTasks.Length));
        var entry = new { auctionConfigId = "lost_temple_1", pinConfigId = group.gameplayPinId };
        Assert.Throws<ApiException>(() => SendRequest<AuctionUnitsData>(GetAuction, headers: entry));

        var gems = Player.Wallet.hc;
        foreach (var task in group.bigTasks.ToArray())
        {
            SendRequest<GameResponseBase>(PostCompleteBigTasks, new CompleteBigTaskRequest { bigTaskId = task.id });
            Assert.False(task.collected);
            task.progress = task.goal;
            SendRequest<GameResponseBase>(PostCompleteBigTasks, new CompleteBigTaskRequest { bigTaskId = task.id });
            SendRequest<GameResponseBase>(PostCompleteBigTasks, new CompleteBigTaskRequest { bigTaskId = task.id });
        }
        Assert.Equal((gems + 15, 2, "lost_temple_tasks_2"), (Player.Wallet.hc, group.auctionOrder, group.bigTasksId));
        SendRequest<AuctionUnitsData>(GetAuction, headers: entry);
        Assert.Throws<ApiException>(() => SendRequest<AuctionUnitsData>(GetAuction, headers: new { auctionConfigId = "lost_temple_2", entry.pinConfigId }));
        // gives the player the item of the vault, which must be closed then
        GiveItem("sun_mask");
        Assert.Throws<ApiException>(() => SendRequest<AuctionUnitsData>(GetAuction, headers: entry));
    }

    [Fact]
    public void Big_5_auctions_stay_unlocked_for_players_of_earlier_versions()
    {
        Player.Status.level = 30;
        GiveItem("sun_mask");
        Player.Wallet.energy = 100;
        foreach (var (pin, open, next) in (ReadOnlySpan<(string, string, string)>)[("BigFive_lost_temple", "lost_temple_2", "lost_temple_3"),
            ("BigFive_little_realm", "little_realm_1", "little_realm_2")])
        {
            SendRequest<AuctionUnitsData>(GetAuction, headers: new { auctionConfigId = open, pinConfigId = pin });
            Assert.Throws<ApiException>(() => SendRequest<AuctionUnitsData>(GetAuction, headers: new { auctionConfigId = next, pinConfigId = pin }));
        }
    }
}

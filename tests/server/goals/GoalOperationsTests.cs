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

    /// <summary>Runs an action as if it were an operation of the server. The server updates all goals before and after it.</summary>
    void RunAsOperation(Action action) => endpoints.RunOperationWithFeatureUpdates(Player, Now, () =>
    {
        action();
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

    void AssertCurrentMission(int chapter, int mission, MissionStatus status)
    {
        Assert.Equal(chapter, CurrentMission.chapterOrder);
        Assert.Equal(mission, CurrentMission.missionOrder);
        Assert.Equal(status, CurrentMission.status);
    }

    void CollectMissionReward(int chapter, int mission) =>
        SendRequest<GameResponseBase>(PostCollectMissionReward, new CollectMissionRewardRequest { chapterOrder = chapter, missionOrder = mission });

    [Fact]
    public void Missions_follow_one_another_and_each_is_paid_once()
    {
        const int missionReward = 80;

        // an unfinished mission isn't paid
        SendAnyRequest();
        AssertCurrentMission(chapter: 1, mission: 1, MissionStatus.ONGOING);
        Assert.Equal(0, CurrentMission.progress);
        var coinsBefore = Player.Wallet.Coins;
        CollectMissionReward(chapter: 1, mission: 1);
        Assert.Equal(coinsBefore, Player.Wallet.Coins);
        AssertCurrentMission(chapter: 1, mission: 1, MissionStatus.ONGOING);

        // the first mission is to clean an item
        RunAsOperation(() => Player.ReportEvent(new ItemCleanedEvent(GiveItem("wing_armchair"))));
        AssertCurrentMission(chapter: 1, mission: 1, MissionStatus.COLLECT_REWARD);

        // an ad would increase the reward, but the player has already watched all ads
        MarkAllAdsWatched();
        AssertRefused(PostCollectMissionReward, new CollectMissionRewardRequest { chapterOrder = 1, missionOrder = 1, watchedAd = true });

        // the repeated request must not pay again, nor skip the next mission
        CollectMissionReward(chapter: 1, mission: 1);
        CollectMissionReward(chapter: 1, mission: 1);
        Assert.Equal(coinsBefore + missionReward, Player.Wallet.Coins);
        AssertCurrentMission(chapter: 1, mission: 2, MissionStatus.ONGOING);
    }

    [Fact]
    public void Mission_chapter_waits_for_its_level()
    {
        // the sixth mission is the last one of the first chapter
        CurrentMission.chapterOrder = 1;
        CurrentMission.missionOrder = 6;
        CurrentMission.status = MissionStatus.COLLECT_REWARD;
        CollectMissionReward(chapter: 1, mission: 6);
        AssertCurrentMission(chapter: 2, mission: 1, MissionStatus.WAITING_LEVEL);

        // the second chapter begins at level 4
        Player.Status.level = 4;
        SendAnyRequest();
        AssertCurrentMission(chapter: 2, mission: 1, MissionStatus.ONGOING);
    }

    [Fact]
    public void Missions_contain_only_tracked_goals_until_the_last_chapter_ends()
    {
        // the player's level is high enough for all chapters
        Player.Status.level = 60;
        SendAnyRequest();

        // completes one mission after the other, until there are no more
        while (CurrentMission.status != MissionStatus.ENDED)
        {
            Assert.True(GoalTracker.IsGoalKindTracked(CurrentMission.type), $"{CurrentMission.type}");
            CurrentMission.progress = CurrentMission.goal;
            CurrentMission.status = MissionStatus.COLLECT_REWARD;
            CollectMissionReward(CurrentMission.chapterOrder, CurrentMission.missionOrder);
        }

        var lastChapter = missionSettings.chapters[^1];
        AssertCurrentMission(lastChapter.order, lastChapter.GetLastMission().order, MissionStatus.ENDED);

        // the last mission of each chapter must be tracked, too
        Assert.All(missionSettings.chapters, static chapter => Assert.True(GoalTracker.IsGoalKindTracked(chapter.GetLastMission().type)));
    }

    [Fact]
    public void GoalTracker_supports_every_type_of_goal()
    {
        Enum[] allTypes =
            [.. Enum.GetValues<MissionType>(), .. Enum.GetValues<TaskType>(), .. Enum.GetValues<DailyTaskType>(), .. Enum.GetValues<BigTaskType>()];
        foreach (var type in allTypes)
        {
            // negative values such as NONE aren't goals, and DAILY_LOGIN is complete when the day's tasks are created
            var needsTracker = Convert.ToInt32(type) >= 0 && type is not DailyTaskType.DAILY_LOGIN;
            if (needsTracker)
                Assert.True(GoalTracker.IsGoalKindTracked(type), $"{type}");
        }
    }

    [Fact]
    public void New_day_pays_completed_daily_tasks_and_replaces_all_tasks()
    {
        const int taskReward = 220;

        ActivateBuildings(level: 12);
        AssertHasSevenDifferentDailyTasks();
        var oldTypes = DailyTasks.tasks.ConvertAll(static task => task.type);
        var oldIds = DailyTasks.tasks.ConvertAll(static task => task.id);

        // completes four tasks; the one for the login is complete from the start
        foreach (var task in DailyTasks.tasks.Skip(1).Take(4))
        {
            task.progress = task.goal;
            task.status = DailyTaskStatus.COMPLETED;
        }

        // the next day begins before the player collects the rewards, and pays all five
        var coinsBefore = Player.Wallet.Coins;
        var gemsBefore = Player.Wallet.Gems;
        Now = Now.AddDays(1);
        var response = SendRequest<GameResponseBase>(PostCollectDailyTask, new CollectOrReplaceTaskRequest { taskId = oldIds[0] });
        Assert.Equal(200, response.requestCode); // asking for a reward of the old day is no error
        Assert.Equal(coinsBefore + 5 * taskReward, Player.Wallet.Coins);
        Assert.True(Player.Wallet.Gems > gemsBefore);

        // all tasks are new, and not all of the same types as before
        Assert.Empty(DailyTasks.tasks.Select(static task => task.id).Intersect(oldIds));
        Assert.NotEqual(oldTypes.Order(), DailyTasks.tasks.Select(static task => task.type).Order());

        // the new day begins without points and opened boxes
        Assert.Equal(0, DailyTasks.points);
        Assert.Empty(DailyTasks.tierCollected);
        Assert.True(DailyTasks.validUntil > Now);

        // the mystery boxes must be delivered when the game loads the player's data, and only once
        var deliveredBoxes = SendRequest<PlayerData>(GetPlayerGameState).mysteryboxData;
        Assert.Equal(["daily_box_1", "daily_box_2", "daily_box_3"], deliveredBoxes.Select(static box => box.mysteryboxConfigId));
        Assert.Empty(SendRequest<PlayerData>(GetPlayerGameState).mysteryboxData);
        Assert.Equal(coinsBefore + 5 * taskReward, Player.Wallet.Coins);
    }

    /// <summary>Checks the tasks of the day: the first one is for the login, and at least one of the others is about auctions.</summary>
    void AssertHasSevenDifferentDailyTasks()
    {
        var tasks = DailyTasks.tasks;
        var types = tasks.ConvertAll(static task => task.type);
        Assert.Equal(7, tasks.Count);
        Assert.Distinct(types);
        Assert.Distinct(tasks.Select(static task => task.id));
        Assert.Equal(DailyTaskType.DAILY_LOGIN, types[0]);
        Assert.Contains(types,
            static type => type is DailyTaskType.PLAY_AUCTION_X or DailyTaskType.PLAY_AUCTION_WIN_X_UNITS or DailyTaskType.PLAY_AUCTION_WIN_X_ITEMS);
    }

    [Theory]
    [InlineData(SamplePlayerProgress.Middle, MissionStatus.ONGOING)]
    [InlineData(SamplePlayerProgress.Full, MissionStatus.COLLECT_REWARD)]
    public void Sample_players_have_tasks_in_every_state(SamplePlayerProgress progress, MissionStatus expectedMissionStatus)
    {
        ChangeToSamplePlayer(progress);
        RunAsOperation(static () => { }); // does nothing, but lets the server update the player's goals

        // the current mission agrees with the settings
        var missionData = missionSettings.GetMissionByOrder(CurrentMission.chapterOrder, CurrentMission.missionOrder)!;
        Assert.Equal(expectedMissionStatus, CurrentMission.status);
        Assert.Equal(missionData.goal, CurrentMission.goal);
        Assert.Equal(missionData.contextLocalization, CurrentMission.contextLocalization);

        // there are daily tasks and season tasks in each state
        var dailyTaskStates = DailyTasks.tasks.Select(static task => task.status).Distinct().Order();
        Assert.Equal([DailyTaskStatus.ONGOING, DailyTaskStatus.COMPLETED, DailyTaskStatus.COLLECTED], dailyTaskStates);
        Assert.Contains(SeasonTasks.tasks, static task => task.IsCompleted());
        Assert.Contains(SeasonTasks.tasks, static task => !task.IsCompleted());

        // big tasks unlock auctions; the player in the middle of the game can unlock one now, and the other one has already won all of them
        var canUnlockAuction = Player.Get<PlayerAuctionsBigTasksData>().info.Exists(IsOnlyLastRewardMissing);
        Assert.Equal(progress == SamplePlayerProgress.Middle, canUnlockAuction);

        static bool IsOnlyLastRewardMissing(AuctionBigTasksData auctionTasks)
        {
            var uncollectedTasks = Array.FindAll(auctionTasks.bigTasks, static task => !task.collected);
            return uncollectedTasks.Length == 1 && uncollectedTasks[0].CanCollect();
        }
    }

    void OpenDailyTaskBox(int tier) => SendRequest<GameResponseBase>(PostCollectDailyTaskBox, new OpenDailyTaskBoxRequest { tier = tier });

    [Fact]
    public void Daily_task_box_opens_only_once_and_with_enough_points()
    {
        ActivateBuildings(level: 12);

        // the player has no points yet
        OpenDailyTaskBox(tier: 1);
        Assert.Empty(Player.OpenedMysteryBoxes);

        // 50 points are enough for the second box, which opens only once
        DailyTasks.points = 50;
        OpenDailyTaskBox(tier: 2);
        OpenDailyTaskBox(tier: 2);

        // the third box needs more points, and the others don't exist
        OpenDailyTaskBox(tier: 3);
        OpenDailyTaskBox(tier: 0);
        OpenDailyTaskBox(tier: 9);
        var onlyOpenedBox = Assert.Single(Player.OpenedMysteryBoxes);
        Assert.Equal("daily_box_2", onlyOpenedBox.mysteryboxConfigId);
    }

    TaskSaveData ReplaceSeasonTask(TaskSaveData task) =>
        SendRequest<ReplacePlayerTaskResponse>(PostReplaceTask, new CollectOrReplaceTaskRequest { taskId = task.id }).newTask!;

    void CollectSeasonTask(TaskSaveData task) =>
        SendRequest<GameResponseBase>(PostCompleteTask, new CollectOrReplaceTaskRequest { taskId = task.id });

    void OpenSeasonChest() => SendRequest<GameResponseBase>(PostCollectBoxTask, new OpenTaskChestRequest { scope = "season" });

    [Fact]
    public void Replacing_a_season_task_costs_gems_once()
    {
        const int replacementPrice = 5;

        // another task of the same difficulty takes the place of the old one
        ActivateBuildings(level: 12);
        var oldTask = SeasonTasks.tasks[2];
        var gemsBefore = Player.Wallet.Gems;
        var newTask = ReplaceSeasonTask(oldTask);
        Assert.Equal(gemsBefore - replacementPrice, Player.Wallet.Gems);
        Assert.Equal(oldTask.difficulty, newTask.difficulty);
        Assert.NotEqual(oldTask.taskConfigId, newTask.taskConfigId);
        Assert.Same(newTask, SeasonTasks.tasks[2]);

        // the client repeats the request if the first response is lost; it must then get one of the current tasks for free
        Assert.Contains(ReplaceSeasonTask(oldTask), SeasonTasks.tasks);
        Assert.Equal(gemsBefore - replacementPrice, Player.Wallet.Gems);

        // a completed task must stay
        newTask.progress = newTask.goal;
        Assert.Same(newTask, ReplaceSeasonTask(newTask));
        Assert.Equal(gemsBefore - replacementPrice, Player.Wallet.Gems);
    }

    [Fact]
    public void Season_chest_opens_after_five_tasks()
    {
        ActivateBuildings(level: 12);
        Assert.Equal([Difficult.EASY, Difficult.EASY, Difficult.MEDIUM, Difficult.MEDIUM, Difficult.HARD],
            SeasonTasks.tasks.Select(static task => task.difficulty));
        foreach (var task in SeasonTasks.tasks.ToArray())
        {
            // the unfinished task can't be collected yet
            CollectSeasonTask(task);
            Assert.Contains(task, SeasonTasks.tasks);

            // a completed task doesn't count for the chest until the player has collected it
            task.progress = task.goal;
            OpenSeasonChest();
            Assert.Empty(Player.OpenedMysteryBoxes);

            // the repeated request must not count as another task
            CollectSeasonTask(task);
            CollectSeasonTask(task);
        }

        Assert.Empty(SeasonTasks.tasks);
        Assert.Equal(5, SeasonTasks.amountCompleted);

        // the chest opens only once
        OpenSeasonChest();
        OpenSeasonChest();
        Assert.Equal("bronze_box", Assert.Single(Player.OpenedMysteryBoxes).mysteryboxConfigId);
        Assert.Equal(0, SeasonTasks.amountCompleted);

        // the next day brings new tasks
        Now = Now.AddDays(1);
        SendAnyRequest();
        Assert.Equal(5, SeasonTasks.tasks.Count);
    }

    [Fact]
    public void Uncollected_season_task_and_its_chest_are_paid_when_the_day_ends()
    {
        // the player completes the fifth task, and with it the chest, but collects neither of them
        ActivateBuildings(level: 12);
        SeasonTasks.amountCompleted = 4;
        var fifthTask = SeasonTasks.tasks[4];
        fifthTask.progress = fifthTask.goal;

        // the player takes an item out of the full storage
        Player.Inventory.itemsLimitCount = Player.Inventory.itemsData.Count;
        var takenItem = Player.RemoveItem(Player.Inventory.itemsData[0].playerItemId);

        // on the next day, the server first opens the chest, whose content fills the storage; the taken item must return nevertheless
        Now = Now.AddDays(1);
        RunAsOperation(() => Player.ReturnItemToStorage(takenItem));
        Assert.True(Player.Inventory.HasExceededLimit());

        // after that, the storage must accept no other item
        Assert.Throws<ApiException>(() => Player.ReturnItemToStorage(new()));

        // there are five new tasks, and the game shows the opened chest
        Assert.Equal(0, SeasonTasks.amountCompleted);
        Assert.Equal(5, SeasonTasks.tasks.Count);
        var openedBoxes = SendRequest<PlayerData>(GetPlayerGameState).mysteryboxData;
        Assert.Single(openedBoxes, static box => box.mysteryboxConfigId == "bronze_box");
    }

    void EnterAuction(string auctionId, string pinId) =>
        SendRequest<AuctionUnitsData>(GetAuction, headers: new { auctionConfigId = auctionId, pinConfigId = pinId });

    void AssertAuctionLocked(string auctionId, string pinId) => Assert.Throws<ApiException>(() => EnterAuction(auctionId, pinId));

    void CollectBigTask(BigTaskData task) => SendRequest<GameResponseBase>(PostCompleteBigTasks, new CompleteBigTaskRequest { bigTaskId = task.id });

    [Fact]
    public void Completing_all_big_tasks_unlocks_a_Big_5_auction_and_new_tasks()
    {
        const int taskReward = 5;

        // a new player has no big tasks
        SendAnyRequest();
        Assert.Empty(Player.Get<PlayerAuctionsBigTasksData>().info);

        // the server must create the first big tasks with the request in which the player reaches their level
        RunAsOperation(() => Player.Status.level = 10);
        var auctionTasks = Assert.Single(Player.Get<PlayerAuctionsBigTasksData>().info);
        Assert.Equal(1, auctionTasks.auctionOrder);
        Assert.Equal("lost_temple_tasks_1", auctionTasks.bigTasksId);
        Assert.Equal(3, auctionTasks.bigTasks.Length);
        AssertAuctionLocked("lost_temple_1", auctionTasks.gameplayPinId);

        var gemsBefore = Player.Wallet.Gems;
        foreach (var task in auctionTasks.bigTasks.ToArray())
        {
            // an unfinished task isn't paid
            CollectBigTask(task);
            Assert.False(task.collected);

            // the repeated request must not pay again
            task.progress = task.goal;
            CollectBigTask(task);
            CollectBigTask(task);
        }

        Assert.Equal(gemsBefore + 3 * taskReward, Player.Wallet.Gems);

        // the first auction is open now, and new tasks are there for the second one
        Assert.Equal(2, auctionTasks.auctionOrder);
        Assert.Equal("lost_temple_tasks_2", auctionTasks.bigTasksId);
        EnterAuction("lost_temple_1", auctionTasks.gameplayPinId);
        AssertAuctionLocked("lost_temple_2", auctionTasks.gameplayPinId);

        // the auction closes when the player has its only item
        GiveItem("sun_mask");
        AssertAuctionLocked("lost_temple_1", auctionTasks.gameplayPinId);
    }

    [Fact]
    public void Big_5_auctions_stay_unlocked_for_players_of_earlier_versions()
    {
        // the player comes from a version without big tasks, and already has the first item of the lost temple
        Player.Status.level = 30;
        Player.Wallet.energy = 100;
        GiveItem("sun_mask");

        // so the auction for the second item of the lost temple is open, and the next one is locked
        EnterAuction("lost_temple_2", "BigFive_lost_temple");
        AssertAuctionLocked("lost_temple_3", "BigFive_lost_temple");

        // the player has no item of the little realm, so only its first auction is open
        EnterAuction("little_realm_1", "BigFive_little_realm");
        AssertAuctionLocked("little_realm_2", "BigFive_little_realm");
    }
}

using Tests.Game.City;
using Tests.Game.Net;
using Vantor.Theatre;

namespace Tests.Game.Goals;

/// <summary>Tests the notice board with the player's tasks, also at the moment when a day ends.</summary>
public sealed class NoticeBoardJourneyTests : CityGameTest
{
    /// <summary>Starts the game with a player at level 9.</summary>
    void StartAtLevel9() => StartInCityWith(static _ => { });

    /// <summary>Waits until a popup has opened completely.</summary>
    void WaitForPopup(string popup)
    {
        RunUntilPopupOpens(popup);
        RunSeconds(1);
    }

    void OpenNoticeBoard(HubTasksTab tab)
    {
        HubTasksController.OpenBoard(tab);
        WaitForPopup(HubTasksController.PageName);
    }

    /// <summary>Completes the current mission, without collecting its reward.</summary>
    static void CompleteMission(PlayerData player)
    {
        player.playerMission.progress = player.playerMission.goal;
        player.playerMission.status = MissionStatus.COLLECT_REWARD;
    }

    [Fact]
    public void Daily_task_reward_collected_as_the_day_ends_is_paid_once()
    {
        // three minutes before the day of the tasks ends
        AdvanceClockTo("2040-03-07 09:57");
        StartAtLevel9();
        OpenDailyTasksFromCity();
        var endOfDay = Player.playerDailyTasks.validUntil!.Value;
        Assert.True(GameTimeController.GetServerCurrentTime() < endOfDay);

        // collects the reward of a task just when its day ends; the reward must be paid once
        const int taskReward = 80;
        var coinsBefore = Player.playerWallet.Coins;
        var oldTaskIds = GetDailyTaskIds();
        var collectButton = FirstCollectButton;
        RunUntil(() => GameTimeController.GetServerCurrentTime() >= endOfDay);
        Press(collectButton);
        RunUntil(() => Player.playerDailyTasks.validUntil > endOfDay);
        RunSteps(200);
        Assert.Equal(HubTasksController.PageName, Pages.GetCurrentPopup());
        Assert.Equal(coinsBefore + taskReward, Player.playerWallet.Coins);

        // all tasks must have been replaced
        var newTaskIds = GetDailyTaskIds();
        Assert.Equal(oldTaskIds.Length, newTaskIds.Length);
        Assert.Empty(oldTaskIds.Intersect(newTaskIds));

        // a task of the new day must pay its own reward
        Press(FirstCollectButton);
        RunUntil(() => Player.playerWallet.Coins > coinsBefore + taskReward);
        Assert.Equal(coinsBefore + 2 * taskReward, Player.playerWallet.Coins);
        AssertSameCurrenciesOnServer();

        // the game must not have reported a lost connection
        Assert.DoesNotContain(nameof(TriggerPlayerDisconnected), askedQuestions);

        static string[] GetDailyTaskIds() => [.. Player.playerDailyTasks.tasks.Select(static task => task.id)];
    }

    /// <summary>Opens the notice board with its button in the city, and then the tab with the daily tasks.</summary>
    void OpenDailyTasksFromCity()
    {
        Press(World.Scenes.Find<HubTasksIconController>()!);
        WaitForPopup(HubTasksController.PageName);
        Press(World.Scenes.Find<HubTasksController>()!.tabGroup.GetTab("IN_TASKS")!);
        RunSeconds(1);
    }

    /// <summary>The button that collects the first reward in the list. Completed tasks come first.</summary>
    ButtonUI FirstCollectButton => World.Scenes.FindAll<Vantor.DailyTasks.DailyTaskItemView>()
        .OrderByDescending(static line => line.Rect.WorldBounds.Centre.Y).First()
        .Object.GetAllInBranch<ButtonUI>().First(static button => button.Object.IsActiveInHierarchy);

    [Fact]
    public void Earned_mystery_box_opens_even_if_another_request_starts_the_new_day()
    {
        // three minutes before the day of the tasks ends
        AdvanceClockTo("2040-03-07 09:57");
        StartAtLevel9();

        // the player earns two of this day's mystery boxes, which open by themselves when the day ends
        CompleteFourTasks();
        var boxesOfDay = Player.playerDailyTasks.rewardTierBoxes;
        var endOfDay = Player.playerDailyTasks.validUntil!.Value;
        List<string?> openedBoxes = [];
        EventManager.Instance.AddListener<TriggerRewardBox>(box => openedBoxes.Add(box.mysteryBoxId));

        // in the last second of the day, the game asks for the daily gifts, and the response already contains the new tasks
        RunUntil(() => GameTimeController.GetServerCurrentTime() >= endOfDay.AddSeconds(-0.5));
        WaitForTask(new GetAPIWebRequest(EndpointType.GetDailyRewardsInfo).Request<GameResponseBase>());
        Assert.True(Player.playerDailyTasks.validUntil > endOfDay);

        // a mystery box of the old day must open nevertheless
        RunUntil(() => openedBoxes.Count > 0);
        Assert.Contains(openedBoxes[0], boxesOfDay);
    }

    [Fact]
    public void Uncollected_mystery_boxes_open_together_on_return_a_day_later()
    {
        StartAtLevel9();

        // these tasks earn the first two mystery boxes of the day, of which the second one is better
        CompleteFourTasks();
        var betterBox = Player.playerDailyTasks.rewardTierBoxes[1];

        // the player comes back a day later, and the game restarts
        World.SetFocus(false);
        Clock.Advance(TimeSpan.FromDays(1));
        World.SetFocus(true);
        RunUntilCityLoaded();

        // waits for the first mystery box, and then long enough for a second one to open
        List<string?> openedBoxes = [];
        EventManager.Instance.AddListener<TriggerRewardBox>(box => openedBoxes.Add(box.mysteryBoxId));
        RunUntil(() => openedBoxes.Count == 1);
        RunSteps(200);
        while (Player.mysteryboxData.Count > 0)
            GoBack();

        // instead of the two mystery boxes, a single one must have opened, which looks like the better of them
        Assert.Equal([betterBox], openedBoxes);
        CloseAutomaticPopups();
        AssertSameCurrenciesOnServer();
    }

    [Fact]
    public void Pinned_goal_card_collects_a_task_reward_and_opens_the_missions_tab()
    {
        StartInCityWith(static player =>
        {
            player.playerStatus.level = 4; // big tasks aren't available yet at this level
            CompleteMission(player);
        });
        OpenNoticeBoard(HubTasksTab.TASKS);
        var tabs = World.Scenes.Find<HubTasksController>()!.tabGroup;
        var pinnedCard = World.Scenes.Find<PinnedToastNotificationController>()!;

        // opens the tab of missions, and waits until the mission's sheet has stopped swinging
        Press(tabs.GetTab("IN_MISSIONS")!);
        RunSeconds(1);
        var missionPage = World.Scenes.Find<MissionController>()!;
        var sheet = missionPage.missionSheet;
        var sheetAngle = sheet.LocalEulerAngles.Z;

        // the pinned card must not offer another reward while the open tab has one to collect
        Assert.False(pinnedCard.CurrentView!.Object.IsActiveInHierarchy);

        // while the reward is being collected, the ad for a larger one must not start any more
        Press(missionPage.collectButton);
        Press(missionPage.collectAdButton);
        RunSeconds(1);
        Assert.Null(World.Scenes.Find<FakeMediationCanvas>());

        // the pinned card must not distract from the next mission, so it stays hidden until the player opens a tab again
        RunSeconds(3);
        Assert.False(pinnedCard.CurrentView.Object.IsActiveInHierarchy);
        Press(tabs.GetTab("IN_TASKS")!);
        RunSeconds(0.5f);
        Press(tabs.GetTab("IN_MISSIONS")!);

        // the card must now show a completed daily task, and collect its reward directly
        RunUntil(() => pinnedCard.CurrentView.Object.IsActiveInHierarchy);
        RunSeconds(1);
        Press(Assert.IsType<DailyTasksToastNotificationView>(pinnedCard.CurrentView).CollectButton.button);
        RunUntil(() => !pinnedCard.CurrentView.CanCollect);

        // when the next mission is completed, the card must show it
        CompleteMission(Player);
        Send(new OnPlayerDataChanged());
        RunUntil(() => pinnedCard.CurrentView is MissionToastNotificationView);
        RunSeconds(1);

        // the reward of a mission can't be collected on the card, so the card must open the missions tab instead
        Assert.Equal(Tab.TabState.SELECTED, tabs.GetTab("IN_MISSIONS")!.tabState);
        Press(tabs.GetTab("IN_TASKS")!);
        RunUntil(() => pinnedCard.CurrentView.Object.IsActiveInHierarchy);
        RunSeconds(0.5f);
        Press(pinnedCard.CurrentView.CollectButton.button);
        RunSeconds(1);
        Assert.Equal(Tab.TabState.SELECTED, tabs.GetTab("IN_MISSIONS")!.tabState);

        // the sheet of the next mission must hang as straight as that of the collected one
        Assert.Equal(sheetAngle, sheet.LocalEulerAngles.Z, 0.01);
    }

    [Fact]
    public void Required_level_card_of_a_mission_updates_when_the_player_levels_up()
    {
        changesOnlyClientData = true; // the server doesn't know the changed mission and level
        StartInCity();

        // the player's level is too low for the next mission, so a card shows the required level in its place
        Player.playerMission.chapterOrder = 5;
        Player.playerMission.status = MissionStatus.WAITING_LEVEL;
        HubTasksController.OpenBoard(HubTasksTab.MISSIONS);
        RunSeconds(2);

        // the player reaches the next level while the card is open
        Player.playerStatus.level++;
        Send(new OnPlayerDataChanged());
        RunSeconds(1);

        // one of the card's texts compares both levels, and must begin with the new level of the player
        var card = World.Scenes.Find<MissionController>()!.requiredLevelCard;
        var newLevel = Player.playerStatus.level;
        Assert.Contains(card.Object.GetAllInBranch<Text>(), text => text.Content.StartsWith($"{newLevel} "));
    }

    [Fact]
    public void Notice_board_reopens_the_same_tab_after_a_visit_to_the_store()
    {
        StartInCityWith(static player =>
        {
            // sets a level at which season tasks are available
            player.playerStatus.level = 6;
            player.playerWallet.Gems = 0;
        });
        CloseAutomaticPopups();
        OpenNoticeBoard(HubTasksTab.SEASON_TASKS);
        ReplaceFirstSeasonTask();

        // the player has no gems for this, so the store must open
        RunUntil(static () => !Pages.IsTopPopup(HubTasksController.PageName));
        RunSeconds(1);

        // when the player leaves the store, the season tasks must be open again
        GoBack();
        WaitForPopup(HubTasksController.PageName);
        Assert.Equal("IN_SEASON_TASKS", GetOpenTab());
        Assert.NotNull(PayButtonForNewTask);

        // the profile closes all popups; the one for replacing the task must not return together with the notice board
        Send(new TriggerOpenPopup(PopupCustomizePlayer.PageName));
        WaitForPopup(PopupCustomizePlayer.PageName);
        Send(new TriggerClosePopup(closeAllPopups: true));
        OpenNoticeBoard(HubTasksTab.SEASON_TASKS);
        Assert.Null(PayButtonForNewTask);

        // a change of language builds the notice board anew, which must not lose the tab
        ChangeLanguage();
        Assert.Equal("IN_SEASON_TASKS", GetOpenTab());

        string? GetOpenTab() => World.Scenes.Find<HubTasksController>()!.tabGroup.selectedTab?.id;
    }

    /// <summary>Tries to replace the first season task by another one, which costs gems.</summary>
    void ReplaceFirstSeasonTask()
    {
        // the last visible button of a task replaces it; a popup shows the price first
        var firstTask = World.Scenes.FindAll<TaskItemView>()[0].Object;
        var replaceButton = firstTask.GetAllInBranch<Button>().Last(static button => button.Object.IsActiveInHierarchy);
        Press(replaceButton);
        RunSeconds(0.5f);

        Press(PayButtonForNewTask!);
    }

    /// <summary>The button that pays for replacing a task. Null while its popup is closed.</summary>
    CostButtonUI? PayButtonForNewTask => World.Scenes.Find<TaskPopupRefreshView>()!.Object.GetInBranch<CostButtonUI>();

    static MissionData GetLastMissionOfFirstChapter() => GameData.MissionSettings.GetMissionByOrder(chapterOrder: 1, missionOrder: 6)!;

    /// <summary>Completes the last mission of the first chapter, without collecting its reward.</summary>
    static void CompleteFirstChapter(PlayerData player)
    {
        var settings = GetLastMissionOfFirstChapter();
        var mission = player.playerMission;
        mission.missionOrder = settings.order;
        mission.type = settings.type;
        mission.@params = settings.@params;
        mission.goal = settings.goal;
        mission.progress = settings.goal;
        mission.status = MissionStatus.COLLECT_REWARD;
    }

    /// <summary>The coins that the last mission of the first chapter brings.</summary>
    static int FirstChapterCoins
    {
        get
        {
            var missions = GameData.MissionSettings;
            var rewards = missions.GetRewards(GetLastMissionOfFirstChapter().rewardId)!;
            return rewards.First(static reward => reward.GetRewardSubType() == CurrencyType.SC).value;
        }
    }

    [Fact]
    public void Chapter_completed_page_returns_after_a_purchase_in_the_store()
    {
        StartInCityWith(CompleteFirstChapter);
        MissionChapterCompletedMenu.OpenPage(watchedAd: false);
        WaitForPopup(MissionChapterCompletedMenu.PageName);

        // the player opens the store above this page
        Send(new TriggerBuyMoreStore(sourcePage: "", sourcePopupPage: "", storeSession: "", goDirectlyToStore: true));
        WaitForPopup(StorePageNames.Store);

        // the player opens a mystery box there, which applies all delayed updates; with them, the second chapter begins
        HelperCore.ApplyDelayedUpdates();
        Assert.Equal(2, Player.playerMission.chapterOrder);

        // the page must return, and still show the first chapter
        GoBack();
        WaitForPopup(MissionChapterCompletedMenu.PageName);
        var page = World.Scenes.FindObject(MissionChapterCompletedMenu.PageName)!;
        var shownChapter = page.GetInBranch<UIMissionChapter>()!.missionsChapterData!;
        Assert.Equal(1, shownChapter.order);

        // its button must lead on to the page for the second chapter
        Press(page.GetInBranch<ButtonUI>()!);
        RunUntilPopupOpens(MissionChapterUnlockedMenu.PageName);
    }

    [Fact]
    public void Chapter_still_pays_its_normal_reward_if_the_ad_bonus_is_refused()
    {
        StartInCityWith(CompleteFirstChapter);
        var coinsBefore = Player.playerWallet.Coins;

        // the page for the completed chapter requests the reward with the ad bonus; the server refuses this twice
        RunWithRefusal("mission/collect-reward", static () => MissionChapterCompletedMenu.OpenPage(watchedAd: true));

        // when the second error popup is closed, the page must collect the normal reward
        GoBack();
        Assert.Equal(MissionChapterCompletedMenu.PageName, Pages.GetCurrentPopup());

        // the back key leads on to the next chapter
        GoBack();
        RunUntilPopupOpens(MissionChapterUnlockedMenu.PageName);
        Assert.Equal(coinsBefore + FirstChapterCoins, Player.playerWallet.Coins);
    }

    [Fact]
    public void Chapter_still_pays_its_ad_bonus_after_a_connection_failure()
    {
        StartInCityWith(CompleteFirstChapter);
        var coinsBefore = Player.playerWallet.Coins;

        // the ad leads to the page for the completed chapter, which can't collect the reward
        OpenNoticeBoard(HubTasksTab.MISSIONS);
        FailRequestsOfChapterPage();
        Press(World.Scenes.Find<MissionController>()!.collectAdButton);
        WatchAd();
        WaitForPopup(GenericErrorPopup.PageName);

        // when the error popup is closed, the page must try again
        GoBack();
        RunUntilPopupOpens(MissionChapterCompletedMenu.PageName);
        GoBack();
        RunUntilPopupOpens(MissionChapterUnlockedMenu.PageName);

        // with the bonus for the ad, the reward is larger than the normal one
        Assert.True(Player.playerWallet.Coins > coinsBefore + FirstChapterCoins);
    }

    /// <summary>Lets all requests fail from the opening of the page for the completed chapter until another popup opens, such as the error popup.</summary>
    void FailRequestsOfChapterPage() => EventManager.Instance.AddListener<TriggerOpenPopup>(open =>
    {
        const int moreFaultsThanAttempts = 20;
        Proxy.NextFaults.Clear();
        if (open.targetPopup == MissionChapterCompletedMenu.PageName)
            FailNextRequests(moreFaultsThanAttempts, FaultyProxy.Fault.Status500);
    });

    /// <summary>Completes four daily tasks on the server, which brings enough points for two mystery boxes.</summary>
    void CompleteFourTasks()
    {
        var serverPlayer = ServerPlayer;
        foreach (var task in serverPlayer.playerDailyTasks.tasks.Take(4))
        {
            task.progress = task.goal;
            task.status = DailyTaskStatus.COMPLETED;
        }

        // saves the changed player on the server
        WaitForTask(SendAsStaff("save-full-game-state", GameJson.Serialize(serverPlayer)));
    }
}

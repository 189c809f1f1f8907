using Tests.Game.City;
using Vantor.UI;

namespace Tests.Game.Goals;

public sealed class ToastNotificationTests : CityGameTest
{
    public ToastNotificationTests() : base(SamplePlayerProgress.Middle) { }

    static List<DailyTaskSaveData> Tasks => Player.playerDailyTasks.tasks;

    static ToastNotificationView ToastView => World.Current.Scenes.Find<ToastNotificationController>()!.toastsView[ToastNotificationType.DAILY_TASKS];

    /// <summary>The ID of the task in the visible toast, or an empty string if there is none.</summary>
    static string ShownTaskId => ToastView.Object.IsActiveInHierarchy ? ((DailyTaskToastNotificationData)ToastView.data!).task.id : "";

    static bool IsToastVisible => ShownTaskId.Length > 0;

    /// <summary>Marks these tasks as unfinished, because a toast with a reward would stay until the player collects it.</summary>
    static void MarkUnfinished(params int[] taskIndexes)
    {
        foreach (var index in taskIndexes)
        {
            Tasks[index].progress = 0;
            Tasks[index].status = DailyTaskStatus.ONGOING;
        }
    }

    /// <summary>Tells the game that a loading screen has opened, during which no toast may appear.</summary>
    static void BeginLoading() => Send(new OnLoadingUI([UILoadingScreen.LoadingScreenType.MINIMAL]));

    static void EndLoading() => Send(new OnLoadingUI([]));

    /// <summary>Reports progress of a daily task, about which the game then shows a toast.</summary>
    static void ReportProgress(int taskIndex) =>
        Send(new TriggerToastNotification(new DailyTaskToastNotificationData(Tasks[taskIndex], previousProgress: 0)));

    /// <summary>Turns an unfinished task into one for the laundry. The toast of such a task has a button that leads there.</summary>
    /// <returns>The index of the task.</returns>
    static int CreateLaundryTask()
    {
        var taskIndex = Tasks.FindIndex(static task => task.status == DailyTaskStatus.ONGOING);
        Tasks[taskIndex].type = DailyTaskType.CLEAN_X_ITEMS;
        return taskIndex;
    }

    /// <summary>Runs the game until the toast about a task appears.</summary>
    void WaitForToast(int taskIndex) => RunUntil(() => ShownTaskId == Tasks[taskIndex].id);

    void WaitUntilToastIsGone() => RunUntil(static () => !IsToastVisible);

    /// <summary>Reports progress of a daily task, and waits until the toast about it appears.</summary>
    void ShowToast(int taskIndex)
    {
        ReportProgress(taskIndex);
        WaitForToast(taskIndex);
    }

    /// <summary>Runs the game for a number of steps, and returns the toasts that are visible in this time.</summary>
    List<ToastNotificationData> RecordToasts(int steps)
    {
        var shownToasts = new List<ToastNotificationData>();
        for (var step = 0; step < steps; step++)
        {
            RunSteps(1);
            if (IsToastVisible && shownToasts.LastOrDefault() != ToastView.data)
                shownToasts.Add(ToastView.data!);
        }

        return shownToasts;
    }

    void AssertNoToastAppears()
    {
        RunSteps(200);
        Assert.False(IsToastVisible);
    }

    [Fact]
    public void Toasts_wait_until_loading_ends_and_skip_collected_tasks()
    {
        changesOnlyClientData = true; // the server doesn't know the changed status of the tasks
        StartGame();
        WaitForCityAndClosePopups();
        MarkUnfinished(3, 4);

        // seven tasks make progress during a loading screen; the toasts about the first four must wait, and the others are dropped
        BeginLoading();
        for (var taskIndex = 0; taskIndex < 7; taskIndex++)
            ReportProgress(taskIndex);
        AssertNoToastAppears();

        // of these four tasks, 0 and 1 were collected before the start, and 2 is collected now; so only the toast about task 3 may appear
        Tasks[2].status = DailyTaskStatus.COLLECTED;
        EndLoading();
        Assert.Equal([Tasks[3].id], RecordToastsDuringLanguageChange().Select(static toast => toast.subject));

        // without a loading screen, the next toast must appear at once
        ReportProgress(4);
        RunSeconds(1);
        Assert.Equal(Tasks[4].id, ShownTaskId);
    }

    /// <summary>Returns the toasts that appear in 20 seconds. A change of the language in this time must not show a toast again.</summary>
    List<ToastNotificationData> RecordToastsDuringLanguageChange()
    {
        // five seconds are enough for the toast to appear and disappear, so each later one appears because of the new language
        var toastsBeforeChange = RecordToasts(steps: 300);
        StringTables.Language = "de";
        var toastsAfterChange = RecordToasts(steps: 900);
        return [.. toastsBeforeChange, .. toastsAfterChange];
    }

    [Fact]
    public void Repeated_progress_of_a_waiting_task_shows_only_one_toast()
    {
        changesOnlyClientData = true; // the server doesn't know the changed status of the tasks
        StartGame();
        WaitForCityAndClosePopups();

        // four tasks make progress during a loading screen, task 3 several times. The toasts about them have to wait
        int[] taskIndexes = [3, 4, 5, 6];
        MarkUnfinished(taskIndexes);
        BeginLoading();
        foreach (var taskIndex in (int[])[3, 4, 3, 3, 3, 5, 6])
            ReportProgress(taskIndex);

        // after loading, one toast must appear for each task
        EndLoading();
        var shownToasts = RecordToasts(steps: 1600);
        var expectedTaskIds = taskIndexes.Select(static index => Tasks[index].id);
        Assert.Equal(expectedTaskIds, shownToasts.Select(static toast => toast.subject));
    }

    [Fact]
    public void Toast_waits_until_a_popup_is_closed_and_hides_when_one_opens()
    {
        StartGame();
        WaitForCityAndClosePopups();

        // the toast about a completed task must wait until the popup is closed
        var completedTaskIndex = Tasks.FindIndex(static task => task.IsCompleted());
        Send(new TriggerOpenPopup(PopupNews.PageName));
        ReportProgress(completedTaskIndex);
        AssertNoToastAppears();
        GoBack();
        WaitForToast(completedTaskIndex);

        // the toast contains a reward, so it must still be there after 20 seconds
        RunSeconds(20);
        var collectButton = ((HubTasksToastNotificationView)ToastView).CollectButton.button!;
        Assert.True(collectButton.CanBeTapped);

        // another popup must hide the toast
        Send(new TriggerOpenPopup(PopupNews.PageName));
        RunSeconds(0.5f);
        Assert.False(IsToastVisible);
        GoBack();

        // on this page, the toast would cover a list, so it must wait until the player is in the city again
        Send(new TriggerChangePage(CityPages.CityUpgrades));
        ReportProgress(completedTaskIndex);
        AssertNoToastAppears();
        Send(new TriggerChangePage(CityPages.Main));
        WaitForToast(completedTaskIndex);
    }

    [Fact]
    public void Toast_covers_no_page_content_and_never_links_to_the_open_page()
    {
        StartGame();
        WaitForCityAndClosePopups();

        // in the city, the toast must have a button that leads to the laundry
        var taskIndex = CreateLaundryTask();
        ShowToast(taskIndex);
        AssertToastCoversNoButton();
        Assert.Single(ToastView.Object.GetAllInBranch<ButtonUI>());
        WaitUntilToastIsGone();

        // in the laundry itself, the toast must have no button
        GoToBuildingPage(BuildingType.CLEANING);
        ShowToast(taskIndex);
        AssertToastCoversNoButton();
        Assert.Empty(ToastView.Object.GetAllInBranch<ButtonUI>());
        WaitUntilToastIsGone();
        CheckToastMakesRoomForCard(taskIndex);

        // in the college, a speaking character leaves no room for a toast
        GoBack();
        GoToBuildingPage(BuildingType.COLLEGE);
        ReportProgress(taskIndex);
        AssertNoToastAppears();
    }

    /// <summary>Enters a building from the city, and waits until its page exists.</summary>
    void GoToBuildingPage(BuildingType building)
    {
        HelperCity.GoToBuilding(building, enterBuildingDirectly: true);
        RunUntilBuildingPageExists(building);
    }

    void RunUntilBuildingPageExists(BuildingType building) => RunUntil(() => World.Scenes.Find<BaseBuildingMenu>()?.buildingType == building);

    /// <summary>
    /// Adds a large card to the page of the building, at the place where a toast is. The toast must move away within a second, and never cover the card again.
    /// </summary>
    void CheckToastMakesRoomForCard(int taskIndex)
    {
        ShowToast(taskIndex);
        RunSteps(40);
        var cardSize = new Vector2(600, 560);
        var card = World.Scenes.Find<BaseBuildingMenu>()!.Object.AddCard(Theme.GainColour, cardSize).PinAt(Anchor.TopRight, cardSize, new(-24, -76));
        RunSeconds(1);
        for (var frame = 0; frame < 200; frame++)
        {
            RunSteps(1);
            Assert.False(IsToastVisible && ToastView.Rect.WorldBounds.Overlaps(card.Rect!.WorldBounds));
        }

        card.Destroy();
    }

    static void AssertToastCoversNoButton()
    {
        var buttonsOutsideToast = World.Current.Scenes.FindAll<Button>().FindAll(static button => button.Object.GetInParents<ToastNotificationView>() is null);
        Assert.DoesNotContain(buttonsOutsideToast, static button => button.Rect.WorldBounds.Overlaps(ToastView.Rect.WorldBounds));
    }

    [Fact]
    public void Toast_waits_until_a_building_submenu_closes_and_leads_to_the_goal()
    {
        StartGame();
        WaitForCityAndClosePopups();

        // opens the submenu of the pawnshop
        HelperCity.GoToBuilding(BuildingType.PAWNSHOP);
        WaitForPage(CityPages.BuildingRadialMenu);
        var aboutButton = World.Scenes.Find<CityRadialSubMenuView>()!.Object.Find("about")!.Get<Button>()!;
        Press(aboutButton);
        WaitForPage(CityPages.BuildingSubMenu);

        // while the submenu is open, no toast may appear
        var taskIndex = CreateLaundryTask();
        ReportProgress(taskIndex);
        AssertNoToastAppears();

        // the toast must appear when the player has left the submenu
        HelperCity.GoToCityPage();
        WaitForToast(taskIndex);
        RunSeconds(1.5f);

        // its only button must lead to the laundry
        var laundryButton = ToastView.Object.GetAllInBranch<ButtonUI>().Single();
        Press(laundryButton);
        RunUntilBuildingPageExists(BuildingType.CLEANING);
    }

    [Fact]
    public void Repeated_taps_on_a_toast_collect_its_reward_only_once()
    {
        StartGame();
        WaitForCityAndClosePopups();
        var collectedTaskIds = new List<string>();
        EventManager.Instance.AddListener<OnCompleteDailyTask>(completed => collectedTaskIds.Add(completed.completedTask.id));

        // four taps on the toast's button must collect the reward only once
        var completedTaskIndex = Tasks.FindIndex(static task => task.IsCompleted());
        ReportProgress(completedTaskIndex);
        RunSeconds(1);
        for (var tap = 0; tap < 4; tap++)
        {
            Press(((HubTasksToastNotificationView)ToastView).CollectButton);
            RunSteps(20);
        }

        Assert.Equal([Tasks[completedTaskIndex].id], collectedTaskIds);

        // when the toast has gone, taps at its position must be blocked for a moment, because they may be meant for the toast
        var position = ToastView.Rect.WorldBounds.Centre;
        WaitUntilToastIsGone();
        Assert.NotNull(World.Ui.Input.FindElementAt(position));
        RunSeconds(1.5f);
        Assert.Null(World.Ui.Input.FindElementAt(position));
        AssertSameCurrenciesOnServer();

        // the reward of the last big task is only available on the notice board, so the toast's button must lead there
        var taskSet = Player.playerAuctionsBigTasks.info[0];
        CompleteAllBigTasks(taskSet.bigTasks);
        var bigTaskToast = ShowBigTaskToast(taskSet, taskSet.bigTasks[^1]);
        Assert.Equal(StringTables.Get(TextTables.HubTasks, "see_missions"), bigTaskToast.CollectButton.textButton!.Content);
        Press(bigTaskToast.CollectButton);
        RunUntilPopupOpens(HubTasksController.PageName);
    }

    /// <summary>Completes all big tasks. Only the reward of the last one hasn't been collected yet.</summary>
    static void CompleteAllBigTasks(BigTaskData[] tasks)
    {
        foreach (var task in tasks)
        {
            task.progress = task.goal;
            task.collected = task != tasks[^1];
        }
    }

    [Fact]
    public void Double_tap_on_a_toast_reward_does_not_open_the_notice_board()
    {
        StartInCityWith(CompleteTasksExceptLastOne);
        var taskSet = Player.playerAuctionsBigTasks.info[0];
        var completedTask = taskSet.bigTasks[^2];
        var toast = ShowBigTaskToast(taskSet, completedTask);

        // the first tap collects the reward, so that only the last task is left
        var buttonPosition = toast.CollectButton.Rect.WorldBounds.Centre;
        World.TapAt(buttonPosition);
        RunUntil(static () => Player.playerAuctionsBigTasks.info[0].GetAmountToComplete() == 1);

        // the toast now shows the last task, whose button opens the notice board. The second tap must not press it yet
        RunSteps(12);
        World.TapAt(buttonPosition);
        RunSeconds(0.5f);
        Assert.False(Pages.HasPopupOpen);
    }

    /// <summary>Completes all big tasks, except for the last one. Only the reward of the last but one hasn't been collected yet.</summary>
    static void CompleteTasksExceptLastOne(PlayerData player)
    {
        var tasks = player.playerAuctionsBigTasks.info[0].bigTasks;
        foreach (var task in tasks.SkipLast(2))
        {
            task.progress = task.goal;
            task.collected = true;
        }

        var completedTask = tasks[^2];
        completedTask.progress = completedTask.goal;
        completedTask.collected = false;

        var lastTask = tasks[^1];
        lastTask.progress = 0;
        lastTask.collected = false;
    }

    /// <summary>Shows a toast about a big task, and returns it when its button can be tapped.</summary>
    HubTasksToastNotificationView ShowBigTaskToast(AuctionBigTasksData taskSet, BigTaskData task)
    {
        Send(new TriggerToastNotification(new BigTasksToastNotificationData(taskSet.bigTasksId, task, previousProgress: 0)));
        var toast = World.Scenes.Find<ToastNotificationController>()!.toastsView[ToastNotificationType.BIG_TASKS];
        RunUntil(() => toast.Object.IsActiveInHierarchy);
        RunSeconds(1.5f);
        return (HubTasksToastNotificationView)toast;
    }
}

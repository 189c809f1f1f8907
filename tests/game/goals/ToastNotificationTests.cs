using Tests.Game.City;
using Vantor.UI;

namespace Tests.Game.Goals;

public sealed class ToastNotificationTests : CityGameTest
{
    public ToastNotificationTests() : base(SamplePlayerProgress.Middle) { }

    const UILoadingScreen.LoadingScreenType shortLoading = UILoadingScreen.LoadingScreenType.MINIMAL;

    static List<DailyTaskSaveData> Tasks => Player.playerDailyTasks.tasks;

    static ToastNotificationView ToastView => World.Current.Scenes.Find<ToastNotificationController>()!.toastsView[ToastNotificationType.DAILY_TASKS];

    /// <summary>The ID of the task in the visible notification, or an empty string if there is none.</summary>
    static string ShownTaskId => ToastView.Object.IsActiveInHierarchy ? ((DailyTaskToastNotificationData)ToastView.data!).task.id : "";

    static bool IsToastVisible => ShownTaskId.Length > 0;

    /// <summary>Marks these tasks as unfinished, because a notification with a reward would stay until the player collects it.</summary>
    static void MarkUnfinished(params int[] taskIndexes)
    {
        foreach (var index in taskIndexes)
        {
            Tasks[index].progress = 0;
            Tasks[index].status = DailyTaskStatus.ONGOING;
        }
    }

    /// <summary>Reports progress of a daily task, about which the game then shows a notification.</summary>
    static void ReportProgress(int taskIndex) =>
        Send(new TriggerToastNotification(new DailyTaskToastNotificationData(Tasks[taskIndex], previousProgress: 0)));

    /// <summary>Turns an unfinished task into one for the laundry. The notification of such a task has a button that leads there.</summary>
    /// <returns>The index of the task.</returns>
    static int CreateLaundryTask()
    {
        var taskIndex = Tasks.FindIndex(static task => task.status == DailyTaskStatus.ONGOING);
        Tasks[taskIndex].type = DailyTaskType.CLEAN_X_ITEMS;
        return taskIndex;
    }

    /// <summary>Runs the game until the notification about a task appears.</summary>
    void WaitForToast(int taskIndex) => RunUntil(() => ShownTaskId == Tasks[taskIndex].id);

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

        // reports progress of seven tasks during a loading screen; the first two have already been collected, so they need no notification
        Send(new OnLoadingUI([shortLoading]));
        for (var taskIndex = 0; taskIndex < 7; taskIndex++)
            ReportProgress(taskIndex);
        AssertNoToastAppears();

        // a third task is collected before loading ends
        Tasks[2].status = DailyTaskStatus.COLLECTED;
        Send(new OnLoadingUI([]));

        // records which notifications appear in the next 20 seconds
        var shownTaskIds = new List<string>();
        for (var frame = 0; frame < 1200; frame++)
        {
            RunSteps(1);
            if (IsToastVisible && shownTaskIds.LastOrDefault() != ShownTaskId)
                shownTaskIds.Add(ShownTaskId);

            // a change of language must not show the notification a second time
            if (frame == 300)
                StringTables.Language = "de";
        }

        // only the first four notifications were kept, and three of them are about collected tasks, so one may have appeared
        Assert.Equal([Tasks[3].id], shownTaskIds);

        // without a loading screen, the next notification must appear at once
        ReportProgress(4);
        RunSeconds(1);
        Assert.Equal(Tasks[4].id, ShownTaskId);
    }

    [Fact]
    public void Repeated_progress_of_a_waiting_task_shows_only_one_toast()
    {
        changesOnlyClientData = true; // the server doesn't know the changed status of the tasks
        StartGame();
        WaitForCityAndClosePopups();

        // four tasks make progress during a loading screen, task 3 several times; the notifications about them have to wait
        int[] taskIndexes = [3, 4, 5, 6];
        MarkUnfinished(taskIndexes);
        Send(new OnLoadingUI([shortLoading]));
        foreach (var taskIndex in (int[])[3, 4, 3, 3, 3, 5, 6])
            ReportProgress(taskIndex);

        // loading ends; records the notifications that appear one after the other
        Send(new OnLoadingUI([]));
        var shownToasts = new List<ToastNotificationData>();
        for (var frame = 0; frame < 1600; frame++)
        {
            RunSteps(1);
            if (IsToastVisible && shownToasts.LastOrDefault() != ToastView.data)
                shownToasts.Add(ToastView.data!);
        }

        // there must have been one notification for each task
        var expectedTaskIds = taskIndexes.Select(static index => Tasks[index].id);
        Assert.Equal(expectedTaskIds, shownToasts.Select(static toast => toast.subject));
    }

    [Fact]
    public void Toast_waits_until_a_popup_is_closed_and_hides_when_one_opens()
    {
        StartGame();
        WaitForCityAndClosePopups();

        // the notification about a completed task must wait until the popup is closed
        var completedTaskIndex = Tasks.FindIndex(static task => task.IsCompleted());
        Send(new TriggerOpenPopup(PopupNews.PageName));
        ReportProgress(completedTaskIndex);
        AssertNoToastAppears();
        GoBack();
        WaitForToast(completedTaskIndex);

        // the notification contains a reward, so it must still be there after 20 seconds
        RunSeconds(20);
        var collectButton = ((HubTasksToastNotificationView)ToastView).CollectButton.button!;
        Assert.True(collectButton.CanBeTapped);

        // another popup must hide the notification
        Send(new TriggerOpenPopup(PopupNews.PageName));
        RunSeconds(0.5f);
        Assert.False(IsToastVisible);
        GoBack();

        // on this page, the notification would cover a list, so it must wait until the player is in the city again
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

        var taskIndex = CreateLaundryTask();
        ReportProgress(taskIndex);
        WaitForToast(taskIndex);
        AssertToastCoversNoButton();

        // in the city, the notification must have a button that leads to the laundry
        Assert.Single(ToastView.Object.GetAllInBranch<ButtonUI>());
        RunUntil(static () => !IsToastVisible);

        // in the laundry itself, the notification must have no button
        HelperCity.GoToBuilding(BuildingType.CLEANING, enterBuildingDirectly: true);
        RunUntil(static () => World.Current.Scenes.Find<BaseBuildingMenu>() is not null);
        ReportProgress(taskIndex);
        WaitForToast(taskIndex);
        AssertToastCoversNoButton();
        Assert.Empty(ToastView.Object.GetAllInBranch<ButtonUI>());

        // shows the notification once more, and then a card that needs its place; the notification must never lie over the card
        RunUntil(static () => !IsToastVisible);
        ReportProgress(taskIndex);
        WaitForToast(taskIndex);
        RunSteps(40);
        var cardSize = new Vector2(600, 560);
        var card = World.Scenes.Find<BaseBuildingMenu>()!.Object.AddCard(Theme.GainColour, cardSize)
            .PinAt(Anchor.TopRight, cardSize, new(-24, -76));
        RunSeconds(1);
        for (var frame = 0; frame < 200; frame++)
        {
            RunSteps(1);
            Assert.False(IsToastVisible && ToastView.Rect.WorldBounds.Overlaps(card.Rect!.WorldBounds));
        }

        card.Destroy();

        // opens a page on which a character speaks, so that there is no room for the notification
        GoBack();
        HelperCity.GoToBuilding(BuildingType.COLLEGE, enterBuildingDirectly: true);
        RunUntil(static () => World.Current.Scenes.Find<BaseBuildingMenu>() is { buildingType: BuildingType.COLLEGE });
        ReportProgress(taskIndex);
        AssertNoToastAppears();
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

        // the button "about" in the menu of the pawnshop opens its submenu
        HelperCity.GoToBuilding(BuildingType.PAWNSHOP);
        WaitForPage(CityPages.BuildingRadialMenu);
        var aboutButton = World.Scenes.Find<CityRadialSubMenuView>()!.Object.Find("about")!.Get<Button>()!;
        Press(aboutButton);
        WaitForPage(CityPages.BuildingSubMenu);

        // while the submenu is open, no notification may appear
        var taskIndex = CreateLaundryTask();
        ReportProgress(taskIndex);
        AssertNoToastAppears();

        // the notification must appear when the player has left the submenu
        HelperCity.GoToCityPage();
        WaitForToast(taskIndex);
        RunSeconds(1.5f);

        // its only button must lead to the laundry
        var laundryButton = ToastView.Object.GetAllInBranch<ButtonUI>().Single();
        Press(laundryButton);
        RunUntil(static () => World.Current.Scenes.Find<BaseBuildingMenu>() is { buildingType: BuildingType.CLEANING });
    }

    [Fact]
    public void Repeated_taps_on_a_toast_collect_its_reward_only_once()
    {
        StartGame();
        WaitForCityAndClosePopups();
        var collectedTaskIds = new List<string>();
        EventManager.Instance.AddListener<OnCompleteDailyTask>(completed => collectedTaskIds.Add(completed.completedTask.id));

        // presses the notification's button four times; the reward must be collected once
        var completedTaskIndex = Tasks.FindIndex(static task => task.IsCompleted());
        ReportProgress(completedTaskIndex);
        RunSeconds(1);
        for (var tap = 0; tap < 4; tap++)
        {
            Press(((HubTasksToastNotificationView)ToastView).CollectButton);
            RunSteps(20);
        }

        Assert.Equal([Tasks[completedTaskIndex].id], collectedTaskIds);

        // taps at the notification's position must be blocked for a moment after it has gone, because they may be meant for it
        var position = ToastView.Rect.WorldBounds.Centre;
        RunUntil(static () => !IsToastVisible);
        Assert.NotNull(World.Ui.Input.FindElementAt(position));
        RunSeconds(1.5f);
        Assert.Null(World.Ui.Input.FindElementAt(position));
        AssertSameCurrenciesOnServer();

        // completes the last step of a big task; its reward is only available on its page, and the notification's button must say so
        var set = Player.playerAuctionsBigTasks.info[0];
        var lastTask = set.bigTasks[^1];
        foreach (var task in set.bigTasks)
        {
            task.progress = task.goal;
            task.collected = task != lastTask;
        }

        var bigTaskToast = ShowBigTaskToast(set, lastTask);
        Assert.Equal(StringTables.Get(TextTables.HubTasks, "see_missions"), bigTaskToast.CollectButton.textButton!.Content);
        Press(bigTaskToast.CollectButton);
        RunUntilPopupOpens(HubTasksController.PageName);
    }

    [Fact]
    public void Double_tap_on_a_toast_reward_does_not_open_the_notice_board()
    {
        StartInCityWith(PrepareBigTasks);
        var taskSet = Player.playerAuctionsBigTasks.info[0];
        var completedTask = taskSet.bigTasks[^2];
        var toast = ShowBigTaskToast(taskSet, completedTask);

        // the first tap collects the reward, so that only the last task is left
        var buttonPosition = new Vector3(toast.CollectButton.Rect.WorldBounds.Centre, 0);
        World.Tap(buttonPosition);
        RunUntil(static () => Player.playerAuctionsBigTasks.info[0].GetAmountToComplete() == 1);

        // the notification now shows the last task, whose button opens the notice board; the second tap must not press it yet
        RunSteps(12);
        World.Tap(buttonPosition);
        RunSeconds(0.5f);
        Assert.False(Pages.HasPopupOpen);
    }

    /// <summary>Completes all big tasks, except for the last one. Only the reward of the last but one hasn't been collected yet.</summary>
    static void PrepareBigTasks(PlayerData player)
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

    /// <summary>Shows a notification about a big task, and returns it when its button can be tapped.</summary>
    HubTasksToastNotificationView ShowBigTaskToast(AuctionBigTasksData set, BigTaskData task)
    {
        Send(new TriggerToastNotification(new BigTasksToastNotificationData(set.bigTasksId, task, previousProgress: 0)));
        var toast = World.Scenes.Find<ToastNotificationController>()!.toastsView[ToastNotificationType.BIG_TASKS];
        RunUntil(() => toast.Object.IsActiveInHierarchy);
        RunSeconds(1.5f);
        return (HubTasksToastNotificationView)toast;
    }
}

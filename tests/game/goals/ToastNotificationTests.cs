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

    /// <summary>Marks these tasks as unfinished, because a notification with a reward would stay until the player collects it.</summary>
    static void MarkUnfinished(params int[] taskIndexes)
    {
        foreach (var index in taskIndexes)
        {
            Tasks[index].progress = 0;
            Tasks[index].status = DailyTaskStatus.ONGOING;
        }
    }

    static void ReportProgress(int taskIndex) =>
        Send(new TriggerToastNotification(new DailyTaskToastNotificationData(Tasks[taskIndex], previousProgress: 0)));

    [Fact]
    public void Toasts_wait_until_loading_ends_and_skip_collected_tasks()
    {
        changesOnlyClientData = true;
        StartGame();
        WaitForCityAndClosePopups();
        MarkUnfinished(3, 4);
        Send(new OnLoadingUI([shortLoading]));

        // reports progress of seven tasks during a loading screen; the first two have already been collected, so they need no notification
        for (var task = 0; task < 7; task++)
            ReportProgress(task);
        RunSteps(200);
        Assert.Equal("", ShownTaskId);

        // a third task is collected before loading ends
        Tasks[2].status = DailyTaskStatus.COLLECTED;
        Send(new OnLoadingUI([]));
        var shownTaskIds = new List<string>();
        for (var frame = 0; frame < 1200; frame++)
        {
            RunSteps(1);
            if (ShownTaskId.Length > 0 && shownTaskIds.LastOrDefault() != ShownTaskId)
                shownTaskIds.Add(ShownTaskId);

            // a change of language must not show the notification a second time
            if (frame == 300)
                StringTables.Language = "de";
        }

        // only one of the tasks may have been shown: the others are collected, or exceed the limit of four waiting notifications
        Assert.Equal([Tasks[3].id], shownTaskIds);

        // the next notification must appear at once
        ReportProgress(4);
        RunSeconds(1);
        Assert.Equal(Tasks[4].id, ShownTaskId);
    }

    [Fact]
    public void Repeated_progress_of_a_waiting_task_shows_only_one_toast()
    {
        changesOnlyClientData = true;
        StartGame();
        WaitForCityAndClosePopups();
        MarkUnfinished(3, 4, 5, 6);

        // the notifications wait until loading ends
        Send(new OnLoadingUI([shortLoading]));
        foreach (var taskIndex in (int[])[3, 4, 3, 3, 3, 5, 6])
            ReportProgress(taskIndex);
        Send(new OnLoadingUI([]));

        var shownToasts = new List<ToastNotificationData>();
        for (var frame = 0; frame < 1600; frame++)
        {
            RunSteps(1);
            if (ShownTaskId.Length > 0 && shownToasts.LastOrDefault() != ToastView.data)
                shownToasts.Add(ToastView.data!);
        }

        Assert.Equal([Tasks[3].id, Tasks[4].id, Tasks[5].id, Tasks[6].id], shownToasts.Select(static toast => toast.subject));
    }

    [Fact]
    public void Toast_waits_until_a_popup_is_closed_and_hides_when_one_opens()
    {
        StartGame();
        WaitForCityAndClosePopups();
        var completedTask = Tasks.FindIndex(static task => task.IsCompleted());
        Send(new TriggerOpenPopup(PopupNews.PageName));
        ReportProgress(completedTask);
        RunSteps(200);
        Assert.Equal("", ShownTaskId);
        GoBack();
        RunUntil(() => ShownTaskId == Tasks[completedTask].id);

        // waits for 20 seconds, after which a notification with a reward must still be there
        RunSeconds(20);
        var collectButton = ((HubTasksToastNotificationView)ToastView).CollectButton.button!;
        Assert.True(collectButton.CanBeTapped);

        // a popup must hide the notification
        Send(new TriggerOpenPopup(PopupNews.PageName));
        RunSeconds(0.5f);
        Assert.Equal("", ShownTaskId);
        GoBack();

        // opens a page with a list, on which the notification must wait, because it would cover the first row
        Send(new TriggerChangePage(CityPages.CityUpgrades));
        ReportProgress(completedTask);
        RunSteps(200);
        Assert.Equal("", ShownTaskId);
        Send(new TriggerChangePage(CityPages.Main));
        RunUntil(() => ShownTaskId == Tasks[completedTask].id);
    }

    [Fact]
    public void Toast_covers_no_page_content_and_never_links_to_the_open_page()
    {
        StartGame();
        WaitForCityAndClosePopups();
        var task = Tasks.FindIndex(static task => task.status == DailyTaskStatus.ONGOING);
        Tasks[task].type = DailyTaskType.CLEAN_X_ITEMS;
        ReportProgress(task);
        RunUntil(() => ShownTaskId == Tasks[task].id);
        AssertToastCoversNoButton();

        // in the city, the notification has a button that leads to the building
        Assert.Single(ToastView.Object.GetAllInBranch<ButtonUI>());
        RunUntil(static () => ShownTaskId.Length == 0);

        // in the building itself, it has none
        HelperCity.GoToBuilding(BuildingType.CLEANING, enterBuildingDirectly: true);
        RunUntil(static () => World.Current.Scenes.Find<BaseBuildingMenu>() is not null);
        ReportProgress(task);
        RunUntil(() => ShownTaskId == Tasks[task].id);
        AssertToastCoversNoButton();
        Assert.Empty(ToastView.Object.GetAllInBranch<ButtonUI>());

        // shows a card as high as the page, so that no corner is free for the notification
        RunUntil(static () => ShownTaskId.Length == 0);
        ReportProgress(task);
        RunUntil(() => ShownTaskId == Tasks[task].id);
        RunSteps(40);
        var card = World.Scenes.Find<BaseBuildingMenu>()!.Object.AddCard(Theme.GainColour, new(600, 560)).PinAt(Anchor.TopRight, new(600, 560), new(-24, -76));
        RunSeconds(1);
        for (var frame = 0; frame < 200; frame++)
        {
            RunSteps(1);
            Assert.False(ShownTaskId.Length > 0 && ToastView.Rect.WorldBounds.Overlaps(card.Rect!.WorldBounds));
        }

        card.Destroy();

        // opens a page on which a character speaks, so that there is no room for the notification
        GoBack();
        HelperCity.GoToBuilding(BuildingType.COLLEGE, enterBuildingDirectly: true);
        RunUntil(static () => World.Current.Scenes.Find<BaseBuildingMenu>() is { buildingType: BuildingType.COLLEGE });
        ReportProgress(task);
        RunSteps(200);
        Assert.Equal("", ShownTaskId);
    }

    static void AssertToastCoversNoButton()
    {
        var buttonsOutsideToast = World.Current.Scenes.FindAll<Button>().FindAll(static button => button.Object.GetInParents<ToastNotificationView>() is null);
        Assert.DoesNotContain(buttonsOutsideToast, static button => button.Rect.WorldBounds.Overlaps(ToastView.Rect.WorldBounds));
    }

    [Fact]
    public void Toast_waits_while_the_submenu_of_a_building_is_open()
    {
        StartGame();
        WaitForCityAndClosePopups();
        HelperCity.GoToBuilding(BuildingType.PAWNSHOP);
        WaitForPage(CityPages.BuildingRadialMenu);
        Press(World.Scenes.Find<CityRadialSubMenuView>()!.Object.Find("about")!.Get<Button>()!);
        WaitForPage(CityPages.BuildingSubMenu);

        var task = Tasks.FindIndex(static task => task.status == DailyTaskStatus.ONGOING);
        Tasks[task].type = DailyTaskType.CLEAN_X_ITEMS;
        ReportProgress(task);
        RunSteps(200);
        Assert.Equal("", ShownTaskId);
        HelperCity.GoToCityPage();
        RunUntil(() => ShownTaskId == Tasks[task].id);

        // its button must lead to the building where items are cleaned
        RunSeconds(1.5f);
        Press(ToastView.Object.GetAllInBranch<ButtonUI>().Single());
        RunUntil(static () => World.Current.Scenes.Find<BaseBuildingMenu>() is { buildingType: BuildingType.CLEANING });
    }

    [Fact]
    public void Repeated_taps_on_a_toast_collect_its_reward_only_once()
    {
        StartGame();
        WaitForCityAndClosePopups();
        var collectedTaskIds = new List<string>();
        EventManager.Instance.AddListener<OnCompleteDailyTask>(completed => collectedTaskIds.Add(completed.completedTask.id));
        var completedTask = Tasks.FindIndex(static task => task.IsCompleted());
        ReportProgress(completedTask);
        RunSeconds(1);
        for (var tap = 0; tap < 4; tap++)
        {
            Press(((HubTasksToastNotificationView)ToastView).CollectButton);
            RunSteps(20);
        }

        Assert.Equal([Tasks[completedTask].id], collectedTaskIds);

        // taps at the notification's position must be blocked for a moment after it has gone, because they may be meant for it
        var position = ToastView.Rect.WorldBounds.Centre;
        RunUntil(static () => ShownTaskId.Length == 0);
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

        var card = ShowBigTaskToast(set, lastTask);
        Assert.Equal(StringTables.Get(TextTables.HubTasks, "see_missions"), card.CollectButton.textButton!.Content);
        Press(card.CollectButton);
        RunUntilPopupOpens(HubTasksController.PageName);
    }

    [Fact]
    public void Double_tap_on_a_toast_reward_does_not_open_the_notice_board()
    {
        // all big tasks but the last one are completed, and the reward of the last but one can be collected
        StartInCityWith(static player =>
        {
            var tasks = player.playerAuctionsBigTasks.info[0].bigTasks;
            foreach (var task in tasks)
            {
                task.progress = task.goal;
                task.collected = true;
            }

            tasks[^1].progress = 0;
            tasks[^1].collected = false;
            tasks[^2].collected = false;
        });

        // the first tap collects the reward
        var set = Player.playerAuctionsBigTasks.info[0];
        var card = ShowBigTaskToast(set, set.bigTasks[^2]);
        var position = new Vector3(card.CollectButton.Rect.WorldBounds.Centre, 0);
        World.Tap(position);
        RunUntil(() => Player.playerAuctionsBigTasks.info[0].GetAmountToComplete() == 1);

        // the second one would open the notice board if the card already showed the next button
        RunSteps(12);
        World.Tap(position);
        RunSeconds(0.5f);
        Assert.False(Pages.HasPopupOpen);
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

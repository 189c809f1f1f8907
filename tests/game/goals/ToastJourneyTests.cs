using Tests.Game.Auction;
using Vantor.UI;

namespace Tests.Game.Goals;

/// <summary>Tests the notifications about goals that the player has come closer to while doing something else.</summary>
public sealed class ToastJourneyTests() : AuctionGameTest(SamplePlayerProgress.Middle)
{
    readonly List<string> shownTaskIds = [];

    static DailyTaskSaveData[] OpenTasks => [.. Player.playerDailyTasks.tasks.Where(static task => task.status != DailyTaskStatus.COLLECTED)];

    static void ReportProgress(DailyTaskSaveData task) => Send(new TriggerToastNotification(new DailyTaskToastNotificationData(task, previousProgress: 0)));

    /// <summary>Records each new notification about a daily task. None may appear during an auction.</summary>
    protected override void OnStepWhileWaiting()
    {
        var view = World.Scenes.Find<ToastNotificationController>()?.toastsView[ToastNotificationType.DAILY_TASKS];
        if (view is null || !view.Object.IsActiveInHierarchy || view.data is not DailyTaskToastNotificationData toast)
            return;

        var isNew = shownTaskIds.LastOrDefault() != toast.task.id;
        if (!isNew)
            return;

        Assert.DoesNotContain("AUCTION", Pages.currentPage);
        shownTaskIds.Add(toast.task.id);
    }

    [Fact]
    public void Toasts_from_an_auction_appear_after_the_return_to_the_city()
    {
        StartInCity();
        EnterAuction();
        PlayUntil(static () => Pages.currentPage == AuctionPageNames.Auction, wantsUnit: static _ => false);

        // marks four tasks as unfinished, because a notification with a reward would stay until the player collects it
        var tasks = OpenTasks.Take(4).ToArray();
        Assert.Equal(4, tasks.Length);
        foreach (var task in tasks)
        {
            task.progress = 0;
            task.status = DailyTaskStatus.ONGOING;
        }

        // no notification may appear during the auction
        Array.ForEach(tasks, ReportProgress);
        RunSeconds(10);
        Assert.Empty(shownTaskIds);

        // all must appear afterwards, also if the player changes the language or enters a building in the meantime
        PlayUntil(static () => IsBackInCity, wantsUnit: static _ => false);
        RunUntil(() => shownTaskIds.Count == 1);
        StringTables.Language = "de";
        RunUntil(() => shownTaskIds.Count == 2);
        EnterBuilding(BuildingType.CLEANING);
        RunUntil(() => shownTaskIds.Count == 4);
        Assert.Equal(tasks.Select(static task => task.id), shownTaskIds);

        // later notifications must appear in the building, and in the city after a restart
        ReportProgress(tasks[2]);
        RunUntil(() => shownTaskIds.Count == 5); // four from the auction, and this one
        ReopenGame();
        RunUntilCityIsIdle();
        ReportProgress(tasks[3]);
        RunUntil(() => shownTaskIds.Count == 6);
    }

    [Fact]
    public void Mystery_boxes_wait_until_the_auction_is_over_when_the_day_ends()
    {
        // three minutes before the day of the tasks ends
        AdvanceClockTo("2040-03-07 09:57");
        StartInCity();
        ChangePlayer(CompleteOpenTasks);

        // records the page and the popup that are open when a mystery box opens
        var pagesOfOpenedBoxes = new List<string>();
        EventManager.Instance.AddListener<TriggerRewardBox>(_ => pagesOfOpenedBoxes.Add($"{Pages.currentPage}{Pages.GetCurrentPopup()}"));
        var endOfDay = Player.playerDailyTasks.validUntil!.Value;

        // the day ends during an auction
        EnterAuction();
        PlayUntil(static () => Pages.currentPage == AuctionPageNames.Auction, wantsUnit: static _ => false);
        RunUntil(() => GameTimeController.GetServerCurrentTime() >= endOfDay);
        Assert.Empty(pagesOfOpenedBoxes);

        // the mystery boxes must open in the city
        PlayUntil(() => pagesOfOpenedBoxes.Count > 0, wantsUnit: static _ => false);
        Assert.Equal([CityPages.Main + UnseenMysteryBoxesOpener.PageName], pagesOfOpenedBoxes);
    }

    /// <summary>The day ends while the game is in the background, where the player can't see the boxes that open then.</summary>
    [Fact]
    public void Mystery_boxes_opened_in_the_background_open_again_on_return()
    {
        // three minutes before the day of the tasks ends
        AdvanceClockTo("2040-03-07 09:57");
        StartInCity();
        ChangePlayer(CompleteOpenTasks);
        var openedCount = 0;
        EventManager.Instance.AddListener<TriggerRewardBox>(_ => openedCount++);

        // the day ends while another window has the focus
        var endOfDay = Player.playerDailyTasks.validUntil!.Value;
        World.SetFocus(false);
        RunUntil(() => GameTimeController.GetServerCurrentTime() >= endOfDay);

        // lets 20 minutes pass, after which the game restarts when the player returns
        for (var minute = 0; minute < 20; minute++)
        {
            RunSeconds(0.5f);
            Clock.Advance(TimeSpan.FromMinutes(1));
        }

        // the mystery boxes have opened once in the background, and must open again when the player returns
        Assert.Equal(1, openedCount);
        World.SetFocus(true);
        RunUntilCityLoaded();
        RunUntil(() => openedCount == 2);
    }

    static void CompleteOpenTasks(PlayerData player)
    {
        foreach (var task in player.playerDailyTasks.tasks.FindAll(static task => task.status != DailyTaskStatus.COLLECTED))
        {
            task.progress = task.goal;
            task.status = DailyTaskStatus.COMPLETED;
        }
    }
}

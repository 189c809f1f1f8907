using Tests.Game.Auction;
using Vantor.UI;

namespace Tests.Game.Goals;

/// <summary>Tests the toasts, which are small messages about goals that the player has come closer to while doing something else.</summary>
public sealed class ToastJourneyTests() : AuctionGameTest(SamplePlayerProgress.Middle)
{
    readonly List<string> shownTaskIds = [];

    static DailyTaskSaveData[] OpenTasks => [.. Player.playerDailyTasks.tasks.Where(static task => task.status != DailyTaskStatus.COLLECTED)];

    static void ReportProgress(DailyTaskSaveData task) => Send(new TriggerToastNotification(new DailyTaskToastNotificationData(task, previousProgress: 0)));

    /// <summary>Marks a task as unfinished, because a toast with a reward would stay until the player collects it.</summary>
    static void MarkUnfinished(DailyTaskSaveData task)
    {
        task.progress = 0;
        task.status = DailyTaskStatus.ONGOING;
    }

    /// <summary>Called after each step of the game. Records the task of each new toast.</summary>
    protected override void OnStepWhileWaiting()
    {
        var view = World.Scenes.Find<ToastNotificationController>()?.toastsView[ToastNotificationType.DAILY_TASKS];
        if (view is not { Object.IsActiveInHierarchy: true })
            return;
        if (view.data is not DailyTaskToastNotificationData toast)
            return;

        var isAlreadyRecorded = shownTaskIds.LastOrDefault() == toast.task.id;
        if (isAlreadyRecorded)
            return;

        // no toast may appear during an auction
        Assert.DoesNotContain("AUCTION", Pages.currentPage);
        shownTaskIds.Add(toast.task.id);
    }

    /// <summary>Waits until this number of toasts has appeared since the beginning of the test.</summary>
    void RunUntilToastCount(int count) => RunUntil(() => shownTaskIds.Count == count);

    [Fact]
    public void Toasts_from_an_auction_appear_after_the_return_to_the_city()
    {
        StartInCity();
        EnterAuction();
        PlayUntilPage(AuctionPageNames.Auction);

        // four tasks make progress during the auction, where no toast may appear
        var tasks = OpenTasks.Take(4).ToArray();
        Assert.Equal(4, tasks.Length);
        Array.ForEach(tasks, MarkUnfinished);
        Array.ForEach(tasks, ReportProgress);
        RunSeconds(10);
        Assert.Empty(shownTaskIds);

        // all four toasts must appear afterwards, also if the player changes the language or enters a building in the meantime
        PlayUntilBackInCity();
        RunUntilToastCount(1);
        StringTables.Language = "de";
        RunUntilToastCount(2);
        EnterBuilding(BuildingType.CLEANING);
        RunUntilToastCount(4);
        Assert.Equal(tasks.Select(static task => task.id), shownTaskIds);

        // the next toast must appear in the building
        ReportProgress(tasks[2]);
        RunUntilToastCount(5);

        // after a restart, toasts must still appear in the city
        ReopenGame();
        RunUntilCityIsIdle();
        ReportProgress(tasks[3]);
        RunUntilToastCount(6);
    }

    [Fact]
    public void Mystery_boxes_wait_until_the_auction_is_over_when_the_day_ends()
    {
        EarnMysteryBoxesShortlyBeforeEndOfDay();

        // records the page and the popup that are open when a mystery box opens
        var placesOfOpenedBoxes = new List<(string Page, string Popup)>();
        EventManager.Instance.AddListener<TriggerRewardBox>(_ => placesOfOpenedBoxes.Add((Pages.currentPage, Pages.GetCurrentPopup())));

        // the day ends during an auction, in which no mystery box may open
        var endOfDay = Player.playerDailyTasks.validUntil!.Value;
        EnterAuction();
        PlayUntilPage(AuctionPageNames.Auction);
        RunUntil(() => GameTimeController.GetServerCurrentTime() >= endOfDay);
        Assert.Empty(placesOfOpenedBoxes);

        // the mystery boxes must open together in the city, in a popup for this purpose
        PlayUntil(() => placesOfOpenedBoxes.Count > 0);
        Assert.Equal([(CityPages.Main, UnseenMysteryBoxesOpener.PageName)], placesOfOpenedBoxes);
    }

    [Fact]
    public void Mystery_boxes_opened_in_the_background_open_again_on_return()
    {
        EarnMysteryBoxesShortlyBeforeEndOfDay();
        var openingCount = 0;
        EventManager.Instance.AddListener<TriggerRewardBox>(_ => openingCount++);

        // at the end of the day, the mystery boxes open together, but the game is in the background
        var endOfDay = Player.playerDailyTasks.validUntil!.Value;
        World.SetFocus(false);
        RunUntil(() => GameTimeController.GetServerCurrentTime() >= endOfDay);

        // the game stays there for another 20 minutes, so it restarts when the player returns
        for (var minute = 0; minute < 20; minute++)
        {
            RunSeconds(0.5f);
            Clock.Advance(TimeSpan.FromMinutes(1));
        }

        Assert.Equal(1, openingCount);

        // the player hasn't seen the mystery boxes, so they must open again
        World.SetFocus(true);
        RunUntilCityLoaded();
        RunUntil(() => openingCount == 2);
    }

    /// <summary>Starts the game three minutes before the day of the tasks ends, and completes all tasks, which earns mystery boxes.</summary>
    void EarnMysteryBoxesShortlyBeforeEndOfDay()
    {
        AdvanceClockTo("2040-03-07 09:57");
        StartInCity();
        ChangePlayer(CompleteOpenTasks);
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

using Tests.Game.Auction;
using Vantor.UI;

namespace Tests.Game.Goals;

/// <summary>Tests the notifications about goals that the player has come closer to while doing something else.</summary>
public sealed class ToastJourneyTests() : AuctionGameTest(SamplePlayerProgress.Middle)
{
    readonly List<string> shownTaskIds = [];

    static DailyTaskSaveData[] OpenTasks => [.. Player.playerDailyTasks.tasks.Where(static task => task.status != DailyTaskStatus.COLLECTED)];

    static void ReportProgress(DailyTaskSaveData task) => Send(new TriggerToastNotification(new DailyTaskToastNotificationData(task, 0)));

    protected override void OnStepWhileWaiting()
    {
        if (World.Scenes.Find<ToastNotificationController>()?.toastsView[ToastNotificationType.DAILY_TASKS]
            is { Object.IsActiveInHierarchy: true, data: DailyTaskToastNotificationData { task.id: var id } }
            && shownTaskIds.LastOrDefault() != id)
        {
            Assert.DoesNotContain("AUCTION", Pages.currentPage);
            shownTaskIds.Add(id);
        }
    }

    [Fact]
    public void Toasts_from_an_auction_appear_after_the_return_to_the_city()
    {
        StartInCity();
        EnterAuction();
        PlayUntil(static () => Pages.currentPage == AuctionPageNames.Auction, static _ => false);
        var goals = OpenTasks.Take(4).ToArray();
        Assert.Equal(4, goals.Length);

        // marks the tasks as unfinished, because a notification with a reward would stay until the player collects it
        Array.ForEach(goals, static goal => (goal.progress, goal.status) = (0, DailyTaskStatus.ONGOING));
        Array.ForEach(goals, ReportProgress);
        RunSeconds(10);
        Assert.Empty(shownTaskIds);
        PlayUntil(static () => IsBackInCity, static _ => false);
        RunUntil(() => shownTaskIds.Count == 1);
        StringTables.Language = "de";
        RunUntil(() => shownTaskIds.Count == 2);
        HelperCity.GoDirectlyTo(BuildingType.CLEANING, true, true);
        RunUntil(() => shownTaskIds.Count == 4);
        Assert.Equal(goals.Select(static goal => goal.id), shownTaskIds);

        ReportProgress(goals[2]);
        RunUntil(() => shownTaskIds.Count == 5);
        World.PostToMainThread(HelperCore.ResetGame);
        RunUntilCityIsIdle();
        ReportProgress(goals[3]);
        RunUntil(() => shownTaskIds.Count == 6);
    }

    [Fact]
    public void Mystery_boxes_wait_until_the_auction_is_over_when_the_day_ends()
    {
        AdvanceClockTo("2040-03-07 09:57");
        StartInCity();
        ChangePlayer(CompleteOpenTasks);
        var opened = new List<string>();
        EventManager.Instance.AddListener<TriggerRewardBox>(_ => opened.Add($"{Pages.currentPage}{Pages.GetCurrentPopup()}"));
        var end = Player.playerDailyTasks.validUntil!.Value;
        EnterAuction();
        PlayUntil(static () => Pages.currentPage == AuctionPageNames.Auction, static _ => false);
        RunUntil(() => GameTimeController.GetServerCurrentTime() >= end);
        Assert.Empty(opened);
        PlayUntil(() => opened.Count > 0, static _ => false);
        Assert.Equal([CityPages.Main + UnseenMysteryBoxesOpener.PageName], opened);
    }

    /// <summary>The day ends while the game is in the background, where the player can't see the boxes that open then.</summary>
    [Fact]
    public void Mystery_boxes_opened_in_the_background_open_again_on_return()
    {
        AdvanceClockTo("2040-03-07 09:57");
        StartInCity();
        ChangePlayer(CompleteOpenTasks);
        var opened = 0;
        EventManager.Instance.AddListener<TriggerRewardBox>(_ => opened++);
        var end = Player.playerDailyTasks.validUntil!.Value;
        World.SetFocus(false);
        RunUntil(() => GameTimeController.GetServerCurrentTime() >= end);
        for (var minute = 0; minute < 20; minute++)
        {
            RunSeconds(0.5f);
            Clock.Advance(TimeSpan.FromMinutes(1));
        }

        Assert.Equal(1, opened);
        World.SetFocus(true);
        RunUntilCityLoaded();
        RunUntil(() => opened == 2);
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

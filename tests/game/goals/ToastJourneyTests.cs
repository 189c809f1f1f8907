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
    public void What_went_on_in_an_auction_is_told_at_home_whatever_comes_between()
    {
        StartInCity();
        EnterAuction();
        PlayUntil(static () => Pages.currentPage == AuctionPageNames.Auction, static _ => false);
        var goals = OpenTasks.Take(4).ToArray();
        Assert.Equal(4, goals.Length);
        // marks the tasks as unfinished, because a notification with a reward would stay until the player collects it
        Array.ForEach(goals, static goal => (goal.progress, goal.status) = (0, DailyTaskStatus.ONGOING));
        Array.ForEach(goals, ReportProgress);
        RunSteps(600);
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
    public void A_day_that_ends_in_an_auction_opens_its_boxes_at_home()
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

    /// <summary>The day ends while the game is in the background. The first response after that is lost, as may happen when a computer wakes up.</summary>
    [Fact]
    public void A_day_that_ends_while_nobody_is_there_opens_its_boxes_again_for_whoever_comes_back()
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
            RunSteps(30);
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
            (task.progress, task.status) = (task.goal, DailyTaskStatus.COMPLETED);
    }
}

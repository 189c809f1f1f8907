using Tests.Game.Auction;
using Vantor.UI;

namespace Tests.Game.Goals;

/// <summary>Goals that go on while the player has other things to do.</summary>
public sealed class ToastJourneyTests() : AuctionGameTest(SampleProgress.Middle)
{
    readonly List<string> told = [];

    static DailyTaskSaveData[] Open => [.. Player.playerDailyTasks.tasks.Where(static task => task.status != DailyTaskStatus.COLLECTED)];

    static void Tell(DailyTaskSaveData task) => Send(new TriggerToastNotification(new DailyTaskToastNotificationData(task, 0)));

    protected override void WhileWaiting()
    {
        if (World.Scenes.Find<ToastNotificationController>()?.toastsView[ToastNotificationType.DAILY_TASKS] is { Object.ActiveInHierarchy: true, data: DailyTaskToastNotificationData { task.id: var id } }
            && told.LastOrDefault() != id)
        {
            Assert.DoesNotContain("AUCTION", Pages.currentPage);
            told.Add(id);
        }
    }

    [Fact]
    public void What_went_on_in_an_auction_is_told_at_home_whatever_comes_between()
    {
        Begin();
        Enter();
        PlayUntil(static () => Pages.currentPage == AuctionPages.Auction, static _ => false);
        var goals = Open.Take(4).ToArray();
        Assert.Equal(4, goals.Length);
        Array.ForEach(goals, Tell);
        Rest(600);
        Assert.Empty(told);
        PlayUntil(static () => IsHome, static _ => false);
        RunUntil(() => told.Count == 1);
        StringTables.Language = "de";
        RunUntil(() => told.Count == 2);
        HelperCity.GoDirectlyTo(BuildingType.CLEANING, true, true);
        RunUntil(() => told.Count == 4);
        Assert.Equal(goals.Select(static goal => goal.id), told);

        Tell(goals[2]);
        RunUntil(() => told.Count == 5);
        World.Post(HelperCore.ResetGame);
        RunUntilCityIsFree();
        Tell(goals[3]);
        RunUntil(() => told.Count == 6);
    }
}

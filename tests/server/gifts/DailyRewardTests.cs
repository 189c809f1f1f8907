using static Vantor.EndpointType;

namespace Tests.Server.Gifts;

/// <summary>Tests the daily gifts over several weeks, including missed days.</summary>
public sealed class DailyRewardTests : OperationsTest
{
    PlayerDailyReward Week => SendRequest<ResponseDailyRewardGetInfo>(GetDailyRewardsInfo).playerDailyReward!;

    PlayerDailyReward Collect(int day, bool withAd = false) =>
        SendRequest<ResponseDailyRewardGetInfo>(PostDailyRewardsCollect, new CollectDailyRewardRequest { day = day, watchedAd = withAd }).playerDailyReward!;

    [Fact]
    public void The_first_week_begins_on_the_day_after_the_first()
    {
        Assert.Equal(DailyRewardStatus.NONE, Week.status);
        Assert.Empty(Collect(1).daysCollected);
        Now = settings.GetNextReset(Now);
        Assert.Equal((DailyRewardStatus.ONGOING, 1, "week_1"), (Week.status, Week.currentDay, Week.weekTemplate.id));
    }

    [Fact]
    public void Each_gift_comes_once_a_missed_one_later_and_the_last_only_after_all()
    {
        Now = settings.GetNextReset(Now);
        _ = Week;
        var bricks = Player.Wallet.GetAmountMaterial(CurrencyType.BRICK);
        Collect(1);
        Collect(1);
        // tries to collect the gift of a later day, which must not bring anything
        Collect(3);
        Assert.Equal(bricks + 8, Player.Wallet.GetAmountMaterial(CurrencyType.BRICK));
        Now = Now.AddDays(1);
        Assert.Equal([1, 2], Collect(2, withAd: true).daysCollected);
        Now = Now.AddDays(5);
        Assert.Equal(7, Week.currentDay);
        Assert.Equal([1, 2], Collect(7).daysCollected);
        for (var day = 3; day <= 7; day++)
            Collect(day);
        Assert.Equal([1, 2, 3, 4, 5, 6, 7], Week.daysCollected);

        Now = Now.AddDays(1);
        Assert.Equal((1, "week_2", 0), (Week.currentDay, Week.weekTemplate.id, Week.daysCollected.Count));
    }

    [Fact]
    public void A_play_for_more_of_a_gift_counts_though_its_day_ends_meanwhile()
    {
        Now = settings.GetNextReset(Now);
        _ = Week;
        var bricks = Player.Wallet.GetAmountMaterial(CurrencyType.BRICK);
        Now = Now.AddDays(1).AddSeconds(20);
        Collect(1, withAd: true);
        Assert.Equal(bricks + 10, Player.Wallet.GetAmountMaterial(CurrencyType.BRICK));
    }

    [Fact]
    public void A_missed_gift_costs_an_ad_that_the_server_counts()
    {
        Now = settings.GetNextReset(Now);
        _ = Week;
        Now = Now.AddDays(2);
        Assert.Equal([2], Collect(2).daysCollected);
        Assert.Equal(1, Player.Get<WatchedAds>().places.Find(static adState => adState.adControlId == AdLocations.DailyGift)!.dailyAmountUsed);
        MarkAllAdsWatched();
        Assert.Equal([2], Collect(1).daysCollected);
        // collects today's gift without an ad, which only missed gifts need
        Assert.Equal([2, 3], Collect(3).daysCollected);
    }

    [Fact]
    public void Days_pass_without_the_player_and_the_last_gift_survives_the_minute_in_which_it_ends()
    {
        Now = settings.GetNextReset(Now);
        _ = Week;
        Now = Now.AddDays(6);
        for (var day = 1; day <= 6; day++)
            Collect(day);
        Now = Now.AddDays(1);
        Assert.Contains(7, Collect(7).daysCollected);
        Now = Now.AddDays(40);
        Assert.Equal((1, "week_2"), (Week.currentDay, Week.weekTemplate.id));
    }

    [Fact]
    public void Who_comes_on_each_day_of_his_own_misses_none()
    {
        Now = settings.GetNextReset(Now);
        // hours between two visits, with the expected day and week; the visits are at different times of the day, and one follows after two missed days
        (int Hours, int Day, string Week)[] visits =
        [
            (10, 1, "week_1"), (11, 1, "week_1"), (29, 2, "week_1"), (1, 2, "week_1"), (18, 2, "week_1"), (37, 3, "week_1"),
            (50, 5, "week_1"), (9, 5, "week_1"), (29, 6, "week_1"), (19, 6, "week_1"), (29, 7, "week_1"), (19, 7, "week_1"), (29, 1, "week_2"),
        ];
        foreach (var (hours, day, name) in visits)
        {
            Now = Now.AddHours(hours);
            Assert.Equal((day, name), (Week.currentDay, Week.weekTemplate.id));
        }
    }
}

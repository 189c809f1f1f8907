using static Vantor.EndpointType;

namespace Tests.Server.Gifts;

/// <summary>Tests the daily gifts over several weeks, including missed days.</summary>
public sealed class DailyRewardTests : OperationsTest
{
    PlayerDailyReward CurrentWeek => SendRequest<ResponseDailyRewardGetInfo>(GetDailyRewardsInfo).playerDailyReward!;

    PlayerDailyReward CollectGift(int day, bool withAd = false) =>
        SendRequest<ResponseDailyRewardGetInfo>(PostDailyRewardsCollect, new CollectDailyRewardRequest { day = day, watchedAd = withAd }).playerDailyReward!;

    [Fact]
    public void Daily_gifts_start_on_the_day_after_the_player_joins()
    {
        Assert.Equal(DailyRewardStatus.NONE, CurrentWeek.status);
        Assert.Empty(CollectGift(1).daysCollected);
        Now = settings.GetNextDayStart(Now);
        Assert.Equal((DailyRewardStatus.ONGOING, 1, "week_1"), (CurrentWeek.status, CurrentWeek.currentDay, CurrentWeek.weekTemplate.id));
    }

    [Fact]
    public void Daily_gifts_are_paid_once_and_the_last_one_requires_all_others()
    {
        Now = settings.GetNextDayStart(Now);
        _ = CurrentWeek;
        var bricks = Player.Wallet.GetAmountMaterial(CurrencyType.BRICK);
        CollectGift(1);
        CollectGift(1);
        // tries to collect the gift of a later day, which must not bring anything
        CollectGift(3);
        Assert.Equal(bricks + 8, Player.Wallet.GetAmountMaterial(CurrencyType.BRICK));
        Now = Now.AddDays(1);
        Assert.Equal([1, 2], CollectGift(2, withAd: true).daysCollected);
        Now = Now.AddDays(5);
        Assert.Equal(7, CurrentWeek.currentDay);
        Assert.Equal([1, 2], CollectGift(7).daysCollected);
        for (var day = 3; day <= 7; day++)
            CollectGift(day);
        Assert.Equal([1, 2, 3, 4, 5, 6, 7], CurrentWeek.daysCollected);

        Now = Now.AddDays(1);
        Assert.Equal((1, "week_2", 0), (CurrentWeek.currentDay, CurrentWeek.weekTemplate.id, CurrentWeek.daysCollected.Count));
    }

    [Fact]
    public void Ad_bonus_of_a_daily_gift_counts_just_after_the_day_ends()
    {
        Now = settings.GetNextDayStart(Now);
        _ = CurrentWeek;
        var bricks = Player.Wallet.GetAmountMaterial(CurrencyType.BRICK);
        Now = Now.AddDays(1).AddSeconds(20);
        CollectGift(1, withAd: true);
        Assert.Equal(bricks + 10, Player.Wallet.GetAmountMaterial(CurrencyType.BRICK));
    }

    [Fact]
    public void Collecting_a_missed_daily_gift_uses_up_one_of_the_daily_ads()
    {
        Now = settings.GetNextDayStart(Now);
        _ = CurrentWeek;
        Now = Now.AddDays(2);
        Assert.Equal([2], CollectGift(2).daysCollected);
        Assert.Equal(1, Player.Get<WatchedAdsRecord>().places.Find(static adState => adState.adControlId == AdLocationIds.DailyGift)!.dailyAmountUsed);
        MarkAllAdsWatched();
        Assert.Equal([2], CollectGift(1).daysCollected);
        // collects today's gift without an ad, which only missed gifts need
        Assert.Equal([2, 3], CollectGift(3).daysCollected);
    }

    [Fact]
    public void Last_daily_gift_can_still_be_collected_just_after_its_week_ends()
    {
        Now = settings.GetNextDayStart(Now);
        _ = CurrentWeek;
        Now = Now.AddDays(6);
        for (var day = 1; day <= 6; day++)
            CollectGift(day);
        Now = Now.AddDays(1);
        Assert.Contains(7, CollectGift(7).daysCollected);
        Now = Now.AddDays(40);
        Assert.Equal((1, "week_2"), (CurrentWeek.currentDay, CurrentWeek.weekTemplate.id));
    }

    [Fact]
    public void Visiting_every_day_at_different_hours_skips_no_daily_gift()
    {
        Now = settings.GetNextDayStart(Now);
        // hours between two visits, with the expected day and week; the visits are at different times of the day, and one follows after two missed days
        (int Hours, int Day, string Week)[] visits =
        [
            (10, 1, "week_1"), (11, 1, "week_1"), (29, 2, "week_1"), (1, 2, "week_1"), (18, 2, "week_1"), (37, 3, "week_1"),
            (50, 5, "week_1"), (9, 5, "week_1"), (29, 6, "week_1"), (19, 6, "week_1"), (29, 7, "week_1"), (19, 7, "week_1"), (29, 1, "week_2"),
        ];
        foreach (var (hours, day, name) in visits)
        {
            Now = Now.AddHours(hours);
            Assert.Equal((day, name), (CurrentWeek.currentDay, CurrentWeek.weekTemplate.id));
        }
    }
}

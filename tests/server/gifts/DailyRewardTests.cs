using static Vantor.EndpointType;

namespace Tests.Server.Gifts;

/// <summary>Tests the daily gifts over several weeks, including missed days.</summary>
public sealed class DailyRewardTests : OperationsTest
{
    int BrickCount => Player.Wallet.GetAmountMaterial(CurrencyType.BRICK);

    /// <summary>Returns the player's current week of gifts. If the old one is over, the server first starts a new week.</summary>
    PlayerDailyReward GetWeek() => SendRequest<ResponseDailyRewardGetInfo>(GetDailyRewardsInfo).playerDailyReward!;

    /// <summary>Advances the clock to the start of the player's first week of gifts. This is the day after the player has joined.</summary>
    void StartFirstWeek()
    {
        Now = settings.GetNextDayStart(Now);
        GetWeek();
    }

    /// <summary>Tries to collect the gift of a day. Returns all days whose gifts the player has collected in this week.</summary>
    List<int> CollectGift(int day, bool withAd = false) => [.. SendRequest<ResponseDailyRewardGetInfo>(PostDailyRewardsCollect,
        new CollectDailyRewardRequest { day = day, watchedAd = withAd }).playerDailyReward!.daysCollected];

    void AssertCurrentDay(int expectedDay, string expectedWeekId)
    {
        var week = GetWeek();
        Assert.Equal(expectedDay, week.currentDay);
        Assert.Equal(expectedWeekId, week.weekTemplate.id);
    }

    [Fact]
    public void Daily_gifts_start_on_the_day_after_the_player_joins()
    {
        // on the first day, there is no gift to collect
        Assert.Equal(DailyRewardStatus.NONE, GetWeek().status);
        Assert.Empty(CollectGift(day: 1));

        Now = settings.GetNextDayStart(Now);
        Assert.Equal(DailyRewardStatus.ONGOING, GetWeek().status);
        AssertCurrentDay(1, "week_1");
    }

    [Fact]
    public void Daily_gifts_are_paid_once_and_the_last_one_requires_all_others()
    {
        const int firstGift = 8;

        // neither the repeated request nor the gift of a later day must bring anything
        StartFirstWeek();
        var bricksBefore = BrickCount;
        CollectGift(day: 1);
        CollectGift(day: 1);
        CollectGift(day: 3);
        Assert.Equal(bricksBefore + firstGift, BrickCount);

        // an ad doesn't change which days are collected
        Now = Now.AddDays(1);
        var collectedDays = CollectGift(day: 2, withAd: true);
        Assert.Equal([1, 2], collectedDays);

        // on the last day, the player must first collect the missed gifts
        Now = Now.AddDays(5);
        AssertCurrentDay(7, "week_1");
        collectedDays = CollectGift(day: 7);
        Assert.Equal([1, 2], collectedDays);
        for (var day = 3; day <= 7; day++)
            CollectGift(day);
        Assert.Equal([1, 2, 3, 4, 5, 6, 7], GetWeek().daysCollected);

        // the next day is the first one of a new week
        Now = Now.AddDays(1);
        AssertCurrentDay(1, "week_2");
        Assert.Empty(GetWeek().daysCollected);
    }

    [Fact]
    public void Ad_bonus_of_a_daily_gift_counts_just_after_the_day_ends()
    {
        // the ad has begun before the end of the day, and increases the gift from 8 to 10 bricks
        StartFirstWeek();
        var bricksBefore = BrickCount;
        Now = Now.AddDays(1).AddSeconds(20);
        CollectGift(day: 1, withAd: true);
        Assert.Equal(bricksBefore + 10, BrickCount);
    }

    [Fact]
    public void Collecting_a_missed_daily_gift_uses_up_one_of_the_daily_ads()
    {
        // on the third day, the player collects the gift of the second one
        StartFirstWeek();
        Now = Now.AddDays(2);
        var collectedDays = CollectGift(day: 2);
        Assert.Equal([2], collectedDays);
        var adState = Player.Get<WatchedAdsRecord>().places.Find(static place => place.adControlId == AdLocationIds.DailyGift)!;
        Assert.Equal(1, adState.dailyAmountUsed);

        // without any ads left, the other missed gift can't be collected, so the second day remains the only collected one
        MarkAllAdsWatched();
        collectedDays = CollectGift(day: 1);
        Assert.Equal([2], collectedDays);

        // today's gift needs no ad
        collectedDays = CollectGift(day: 3);
        Assert.Equal([2, 3], collectedDays);
    }

    [Fact]
    public void Last_daily_gift_can_still_be_collected_just_after_its_week_ends()
    {
        // on the seventh day, the player collects all gifts but the last
        StartFirstWeek();
        Now = Now.AddDays(6);
        for (var day = 1; day <= 6; day++)
            CollectGift(day);

        // the last gift follows right at the end of the week
        Now = Now.AddDays(1);
        var collectedDays = CollectGift(day: 7);
        Assert.Contains(7, collectedDays);

        // the next week starts only when the player opens the game again
        Now = Now.AddDays(40);
        AssertCurrentDay(1, "week_2");
    }

    [Fact]
    public void Visiting_every_day_at_different_hours_skips_no_daily_gift()
    {
        Now = settings.GetNextDayStart(Now);

        // hours since the last visit, with the expected day and week; the visits are at different times of the day, and one follows after two missed days
        (int HoursSinceLastVisit, int ExpectedDay, string ExpectedWeekId)[] visits =
        [
            (10, 1, "week_1"), (11, 1, "week_1"), (29, 2, "week_1"), (1, 2, "week_1"), (18, 2, "week_1"), (37, 3, "week_1"),
            (50, 5, "week_1"), (9, 5, "week_1"), (29, 6, "week_1"), (19, 6, "week_1"), (29, 7, "week_1"), (19, 7, "week_1"), (29, 1, "week_2"),
        ];
        foreach (var visit in visits)
        {
            Now = Now.AddHours(visit.HoursSinceLastVisit);
            AssertCurrentDay(visit.ExpectedDay, visit.ExpectedWeekId);
        }
    }
}

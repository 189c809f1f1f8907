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
        const int bricksOfFirstDay = 8;

        // on the first day, neither the repeated request nor the gift of the third day brings anything
        StartFirstWeek();
        var bricksBefore = BrickCount;
        CollectGift(day: 1);
        CollectGift(day: 1);
        CollectGift(day: 3);
        Assert.Equal(bricksBefore + bricksOfFirstDay, BrickCount);

        // on the second day, the player watches an ad, which increases the gift
        Now = Now.AddDays(1);
        var collectedDays = CollectGift(day: 2, withAd: true);
        Assert.Equal([1, 2], collectedDays);

        // on the last day, its gift isn't given before the missed ones
        Now = Now.AddDays(5);
        AssertCurrentDay(7, "week_1");
        collectedDays = CollectGift(day: 7);
        Assert.Equal([1, 2], collectedDays);

        // the player collects the missed gifts, and then the last one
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
        const int bricksWithAdBonus = 10; // without the ad, the gift is 8 bricks

        // the player has started the ad on the first day, and it ends 20 seconds after that day
        StartFirstWeek();
        var bricksBefore = BrickCount;
        Now = Now.AddDays(1).AddSeconds(20);
        CollectGift(day: 1, withAd: true);
        Assert.Equal(bricksBefore + bricksWithAdBonus, BrickCount);
    }

    [Fact]
    public void Collecting_a_missed_daily_gift_uses_up_one_of_the_daily_ads()
    {
        // on the third day, the player has missed two gifts, and pays for the second one with an ad
        StartFirstWeek();
        Now = Now.AddDays(2);
        var collectedDays = CollectGift(day: 2);
        Assert.Equal([2], collectedDays);
        var adState = Player.Get<WatchedAdsRecord>().places.Find(static place => place.adControlId == AdLocationIds.DailyGift)!;
        Assert.Equal(1, adState.dailyAmountUsed);

        // without any ads left, the player can't collect the first gift
        MarkAllAdsWatched();
        collectedDays = CollectGift(day: 1);
        Assert.Equal([2], collectedDays);

        // the gift of the third day needs no ad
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

        // the week ends just before the player collects the last gift
        Now = Now.AddDays(1);
        var collectedDays = CollectGift(day: 7);
        Assert.Contains(7, collectedDays);

        // the second week starts when the player opens the game again, even if this is 40 days later
        Now = Now.AddDays(40);
        AssertCurrentDay(1, "week_2");
    }

    [Fact]
    public void Visiting_every_day_at_different_hours_skips_no_daily_gift()
    {
        // each gift can be collected from 10:00 until 10:00 on the next date
        VisitInMay(date: 2, hour: 20, expectedDay: 1);
        VisitInMay(date: 3, hour: 7, expectedDay: 1);

        // the player comes on every date, but never after 10:00 on 3 May; the second gift must therefore wait until 4 May
        VisitInMay(date: 4, hour: 12, expectedDay: 2);
        VisitInMay(date: 4, hour: 13, expectedDay: 2);
        VisitInMay(date: 5, hour: 7, expectedDay: 2);
        VisitInMay(date: 6, hour: 20, expectedDay: 3);

        // the player stays away on 7 May, and misses the fourth gift
        VisitInMay(date: 8, hour: 22, expectedDay: 5);
        VisitInMay(date: 9, hour: 7, expectedDay: 5);
        VisitInMay(date: 10, hour: 12, expectedDay: 6);
        VisitInMay(date: 11, hour: 7, expectedDay: 6);
        VisitInMay(date: 12, hour: 12, expectedDay: 7);
        VisitInMay(date: 13, hour: 7, expectedDay: 7);
        VisitInMay(date: 14, hour: 12, expectedDay: 1, expectedWeekId: "week_2");

        void VisitInMay(int date, int hour, int expectedDay, string expectedWeekId = "week_1")
        {
            Now = new DateTime(2030, 5, date, hour, 0, 0, DateTimeKind.Utc);
            AssertCurrentDay(expectedDay, expectedWeekId);
        }
    }
}

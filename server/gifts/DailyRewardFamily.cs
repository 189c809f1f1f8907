namespace Vantor.Server;

/// <summary>"daily-reward/": a gift for each day of a week. A week begins with a visit, and its days pass whether the player comes or not.</summary>
public sealed class DailyRewardFamily : Family
{
    const int DaysOfWeek = 7;

    /// <summary>From early on one day to late on the next.</summary>
    static readonly TimeSpan untilTomorrow = TimeSpan.FromHours(40);

    readonly Settings settings;

    public DailyRewardFamily(Settings settings)
    {
        this.settings = settings;
        Get(EndpointType.GetDailyRewardsInfo, (player, now) => Tell(Open(player, now), now));
        Post<CollectDailyRewardRequest>(EndpointType.PostDailyRewardsCollect, Collect);
    }

    /// <summary>When the player last asked for his week.</summary>
    [PlayerRecord("LastLookAtGifts")]
    public sealed class LastLook
    {
        public DateTime at;
    }

    DateTime LastReset(DateTime now) => settings.GetNextReset(now).AddDays(-1);

    ResponseDailyRewardGetInfo Tell(PlayerDailyReward week, DateTime now) => new() { playerDailyReward = week, nextDailyReset = settings.GetNextReset(now) };

    PlayerDailyReward Open(Player player, DateTime now)
    {
        var (week, today) = (player.Get<PlayerDailyReward>(), LastReset(now));
        // whoever has just come has been given enough
        if (week.status == DailyRewardStatus.NONE && today <= player.Get<NewPlayers.Account>().created)
            return week;
        CountDays(player, week, now);
        if (week.status != DailyRewardStatus.ONGOING || today >= week.weekStartedAt.AddDays(DaysOfWeek))
        {
            week.weekTemplate = FindNext(week.weekTemplate.id);
            (week.weekStartedAt, week.currentDay, week.daysCollected, week.status) = (today, 1, [], DailyRewardStatus.ONGOING);
        }
        return week;
    }

    DailyRewardWeekTemplate FindNext(string id)
    {
        var weeks = settings.Get<SettingsDailyRewardsScriptable>().Data.weeklyRewards.OrderBy(static week => week.order).ToList();
        return weeks[(weeks.FindIndex(week => week.id == id) + 1) % weeks.Count];
    }

    int DayOf(PlayerDailyReward week, DateTime now) => Math.Clamp((LastReset(now) - week.weekStartedAt).Days + 1, 1, DaysOfWeek);

    /// <summary>The day changes at the same moment for everybody, so it may change twice between a visit and that of the next day: the week then waits for the player.</summary>
    void CountDays(Player player, PlayerDailyReward week, DateTime now)
    {
        var look = player.Get<LastLook>();
        if (now - look.at <= untilTomorrow)
            week.weekStartedAt = week.weekStartedAt.AddDays(Math.Max(0, (LastReset(now) - LastReset(look.at)).Days - 1));
        look.at = now;
        week.currentDay = DayOf(week, now);
    }

    /// <summary>What comes twice or too early changes nothing. Only a look begins a new week, so that the gift of the last day isn't lost in the minute in which it ends.</summary>
    ResponseDailyRewardGetInfo Collect(Player player, CollectDailyRewardRequest request, DateTime now)
    {
        var week = player.Get<PlayerDailyReward>();
        if (week.status != DailyRewardStatus.ONGOING)
            return Tell(week, now);
        CountDays(player, week, now);
        if (week.CanCollect(request.day))
        {
            var (reward, isToday) = (week.weekTemplate.dailyRewards.Find(entry => entry.id == request.day)!.reward, request.day == week.currentDay || request.watchedAd && request.day == DayOf(week, now - Courtesy.Span));
            // an ad makes more of today's gift, and is the price of a missed one
            if ((request.watchedAd || !isToday) && !player.TryPayWithAd(AdLocations.DailyGift, settings, now))
                return Tell(week, now);
            if (request.watchedAd && isToday)
                reward = settings.Get<SettingsDailyRewardsScriptable>().Data.GetAfterAd(reward);
            week.daysCollected.Add(request.day);
            player.Give([reward], settings, now);
            player.Report(new DailyGiftCollected(request.day));
        }
        return Tell(week, now);
    }
}

/// <summary>The player took a daily gift.</summary>
public sealed record DailyGiftCollected(int Day) : Fact;

namespace Vantor.Server;

/// <summary>Handles requests under "daily-reward/": there is one gift for each day of a week, and the days pass even if the player stays away.
/// After the week, a new one begins as soon as the player opens the game.</summary>
public sealed class DailyRewardEndpoints : FeatureEndpoints
{
    const int DaysPerWeek = 7;

    /// <summary>A player who opens the game every day can stay away for this long: from the early morning of one day until the late evening of the
    /// next.</summary>
    static readonly TimeSpan maxBreakOfDailyPlayer = TimeSpan.FromHours(40);

    readonly Settings settings;

    public DailyRewardEndpoints(Settings settings)
    {
        this.settings = settings;
        MapGet(EndpointType.GetDailyRewardsInfo, (player, now) => CreateResponse(GetCurrentWeek(player, now), now));
        MapPost<CollectDailyRewardRequest>(EndpointType.PostDailyRewardsCollect, CollectGift);
    }

    DateTime GetLastReset(DateTime now) => settings.GetNextDayStart(now).AddDays(-1);

    ResponseDailyRewardGetInfo CreateResponse(PlayerDailyReward week, DateTime now) =>
        new() { playerDailyReward = week, nextDailyReset = settings.GetNextDayStart(now) };

    PlayerDailyReward GetCurrentWeek(Player player, DateTime now)
    {
        var week = player.Get<PlayerDailyReward>();
        var today = GetLastReset(now);

        // new players get no daily gift before the first daily reset
        if (week.status == DailyRewardStatus.NONE && today <= player.Get<NewPlayerFactory.AccountRecord>().created)
            return week;

        UpdateCurrentDay(player, week, now);
        if (week.status != DailyRewardStatus.ONGOING || today >= week.weekStartedAt.AddDays(DaysPerWeek))
        {
            week.weekTemplate = GetNextTemplate(week.weekTemplate.id);
            week.weekStartedAt = today;
            week.currentDay = 1;
            week.daysCollected = [];
            week.status = DailyRewardStatus.ONGOING;
        }

        return week;
    }

    DailyRewardWeekTemplate GetNextTemplate(string templateId)
    {
        var weeks = settings.Get<SettingsDailyRewardsScriptable>().Data.weeklyRewards.OrderBy(static week => week.order).ToList();
        return weeks[(weeks.FindIndex(week => week.id == templateId) + 1) % weeks.Count];
    }

    int CalculateDay(PlayerDailyReward week, DateTime now) => Math.Clamp((GetLastReset(now) - week.weekStartedAt).Days + 1, 1, DaysPerWeek);

    /// <summary>Updates the number of the current day in the player's week of gifts. If a player who plays every day has passed two daily resets since the last
    /// request, only one of them counts, so that the player misses no gift.</summary>
    void UpdateCurrentDay(Player player, PlayerDailyReward week, DateTime now)
    {
        var lastRequest = player.Get<LastGiftRequestRecord>();
        if (now - lastRequest.at <= maxBreakOfDailyPlayer)
            week.weekStartedAt = week.weekStartedAt.AddDays(Math.Max(0, (GetLastReset(now) - GetLastReset(lastRequest.at)).Days - 1));
        lastRequest.at = now;
        week.currentDay = CalculateDay(week, now);
    }

    /// <summary>Gives the gift of a day. Repeated and early requests change nothing. This never starts a new week, so that the last day's gift can still be
    /// collected just after the week has ended.</summary>
    ResponseDailyRewardGetInfo CollectGift(Player player, CollectDailyRewardRequest request, DateTime now)
    {
        var week = player.Get<PlayerDailyReward>();
        if (week.status != DailyRewardStatus.ONGOING)
            return CreateResponse(week, now);

        UpdateCurrentDay(player, week, now);
        if (week.CanCollect(request.day))
        {
            var reward = week.weekTemplate.dailyRewards.Find(entry => entry.id == request.day)!.reward;
            var isToday = request.day == week.currentDay || request.watchedAd && request.day == CalculateDay(week, now - OfferGracePeriod.Duration);

            // an ad increases today's gift, or pays for a missed one
            if ((request.watchedAd || !isToday) && !player.TryPayWithAd(AdLocationIds.DailyGift, settings, now))
                return CreateResponse(week, now);

            if (request.watchedAd && isToday)
                reward = settings.Get<SettingsDailyRewardsScriptable>().Data.GetRewardAfterAd(reward);
            week.daysCollected.Add(request.day);
            player.GiveRewards([reward], settings, now);
            player.ReportEvent(new DailyGiftCollectedEvent(request.day));
        }

        return CreateResponse(week, now);
    }

    /// <summary>When the client last asked for the week's gifts.</summary>
    [PlayerRecord("LastLookAtGifts")]
    public sealed class LastGiftRequestRecord
    {
        public DateTime at;
    }
}

/// <summary>Reported when the player has collected a daily gift.</summary>
public sealed record DailyGiftCollectedEvent(int Day) : PlayerEvent;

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
        MapGet(EndpointType.GetDailyRewardsInfo, GetCurrentWeek);
        MapPost<CollectDailyRewardRequest>(EndpointType.PostDailyRewardsCollect, CollectGift);
    }

    DateTime GetDayStart(DateTime now) => settings.GetNextDayStart(now).AddDays(-1);

    ResponseDailyRewardGetInfo CreateResponse(PlayerDailyReward week, DateTime now) =>
        new() { playerDailyReward = week, nextDailyReset = settings.GetNextDayStart(now) };

    /// <summary>Returns the player's current week of gifts. If the last week is over, starts a new one.</summary>
    ResponseDailyRewardGetInfo GetCurrentWeek(Player player, DateTime now)
    {
        var week = player.Get<PlayerDailyReward>();
        var today = GetDayStart(now);

        // new players get their first gift on the next day
        var hadNoWeekYet = week.status == DailyRewardStatus.NONE;
        if (hadNoWeekYet && player.Get<NewPlayerFactory.AccountRecord>().created >= today)
            return CreateResponse(week, now);

        UpdateCurrentDay(player, week, now);
        var isWeekOver = today >= week.weekStartedAt.AddDays(DaysPerWeek);
        if (isWeekOver || week.status != DailyRewardStatus.ONGOING)
            StartNextWeek(week, firstDay: today);
        return CreateResponse(week, now);
    }

    void StartNextWeek(PlayerDailyReward week, DateTime firstDay)
    {
        week.weekTemplate = GetNextTemplate(week.weekTemplate.id);
        week.weekStartedAt = firstDay;
        week.currentDay = 1;
        week.daysCollected = [];
        week.status = DailyRewardStatus.ONGOING;
    }

    /// <summary>Returns the gifts of the next week. After the last template, the first one follows again.</summary>
    DailyRewardWeekTemplate GetNextTemplate(string currentTemplateId)
    {
        var templates = settings.Get<SettingsDailyRewardsScriptable>().Data.weeklyRewards.OrderBy(static template => template.order).ToList();

        // a new player has no template yet, so the index is -1 and the first template follows
        var currentIndex = templates.FindIndex(template => template.id == currentTemplateId);
        return templates[(currentIndex + 1) % templates.Count];
    }

    /// <summary>Returns the number of the day within the player's week of gifts, from 1 to 7.</summary>
    int CalculateDay(PlayerDailyReward week, DateTime now)
    {
        var passedDays = (GetDayStart(now) - week.weekStartedAt).Days;
        return Math.Clamp(passedDays + 1, 1, DaysPerWeek);
    }

    /// <summary>Updates the number of the current day in the player's week of gifts.</summary>
    void UpdateCurrentDay(Player player, PlayerDailyReward week, DateTime now)
    {
        var lastRequest = player.Get<LastGiftRequestRecord>();
        var playsEveryDay = now - lastRequest.at <= maxBreakOfDailyPlayer;
        if (playsEveryDay)
            PostponeWeekBySkippedDay(week, lastRequest.at, now);

        lastRequest.at = now;
        week.currentDay = CalculateDay(week, now);
    }

    /// <summary>If there was a whole day without a request since the last one, the week of gifts starts one day later. So the player misses no gift.</summary>
    void PostponeWeekBySkippedDay(PlayerDailyReward week, DateTime lastRequestTime, DateTime now)
    {
        var passedDays = (GetDayStart(now) - GetDayStart(lastRequestTime)).Days;
        var skippedDays = Math.Max(0, passedDays - 1);
        week.weekStartedAt = week.weekStartedAt.AddDays(skippedDays);
    }

    /// <summary>Gives the gift of a day. Repeated and early requests change nothing. This never starts a new week, so that the last day's gift can still be
    /// collected just after the week has ended.</summary>
    ResponseDailyRewardGetInfo CollectGift(Player player, CollectDailyRewardRequest request, DateTime now)
    {
        var week = player.Get<PlayerDailyReward>();
        if (week.status == DailyRewardStatus.ONGOING)
        {
            UpdateCurrentDay(player, week, now);
            if (week.CanCollect(request.day))
                GiveGift(player, week, request, now);
        }

        return CreateResponse(week, now);
    }

    /// <summary>Gives the gift of the requested day to the player. An ad increases today's gift, or pays for a missed one. If no ad is offered now, does
    /// nothing.</summary>
    void GiveGift(Player player, PlayerDailyReward week, CollectDailyRewardRequest request, DateTime now)
    {
        var isTodaysGift = IsTodaysGift(week, request, now);
        var isFree = isTodaysGift && !request.watchedAd;
        if (!isFree && !player.TryPayWithAd(AdLocationIds.DailyGift, settings, now))
            return;

        var gift = week.weekTemplate.dailyRewards.Find(entry => entry.id == request.day)!.reward;
        if (isTodaysGift && request.watchedAd)
            gift = settings.Get<SettingsDailyRewardsScriptable>().Data.GetRewardAfterAd(gift);

        week.daysCollected.Add(request.day);
        player.GiveRewards([gift], settings, now);
        player.ReportEvent(new DailyGiftCollectedEvent(request.day));
    }

    /// <summary>Returns whether the player collects today's gift, and not a missed one. If the day has ended while the player watched an ad, the old day still
    /// counts.</summary>
    bool IsTodaysGift(PlayerDailyReward week, CollectDailyRewardRequest request, DateTime now)
    {
        if (request.day == week.currentDay)
            return true;

        var dayBeforeAd = CalculateDay(week, now - OfferGracePeriod.Duration);
        return request.watchedAd && request.day == dayBeforeAd;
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

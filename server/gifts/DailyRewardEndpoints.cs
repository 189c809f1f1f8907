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

    /// <summary>Updates the number of the current day in the player's week of gifts. If two days have passed since the last request of a player who plays every
    /// day, only one of them counts, so that the player misses no gift.</summary>
    void UpdateCurrentDay(Player player, PlayerDailyReward week, DateTime now)
    {
        var lastRequest = player.Get<LastGiftRequestRecord>();
        var playsEveryDay = now - lastRequest.at <= maxBreakOfDailyPlayer;
        if (playsEveryDay)
        {
            var passedDays = (GetDayStart(now) - GetDayStart(lastRequest.at)).Days;
            var ignoredDays = Math.Max(0, passedDays - 1);
            week.weekStartedAt = week.weekStartedAt.AddDays(ignoredDays);
        }

        lastRequest.at = now;
        week.currentDay = CalculateDay(week, now);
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
        // the day may have ended while the player watched the ad
        var dayBeforeAd = CalculateDay(week, now - OfferGracePeriod.Duration);
        var isGiftOfToday = request.day == week.currentDay || (request.watchedAd && request.day == dayBeforeAd);

        var isAdRequired = request.watchedAd || !isGiftOfToday;
        if (isAdRequired && !player.TryPayWithAd(AdLocationIds.DailyGift, settings, now))
            return;

        var gift = week.weekTemplate.dailyRewards.Find(entry => entry.id == request.day)!.reward;
        if (isGiftOfToday && request.watchedAd)
            gift = settings.Get<SettingsDailyRewardsScriptable>().Data.GetRewardAfterAd(gift);

        week.daysCollected.Add(request.day);
        player.GiveRewards([gift], settings, now);
        player.ReportEvent(new DailyGiftCollectedEvent(request.day));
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

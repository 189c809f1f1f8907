namespace Vantor;

/// <summary>The player's week of daily gifts.</summary>
[PlayerRecord("PlayerDailyReward")]
public sealed class PlayerDailyReward
{
    /// <summary>The reset with which its first day began.</summary>
    public DateTime weekStartedAt;

    /// <summary>From 1.</summary>
    public int currentDay;
    public List<int> daysCollected = [];
    public DailyRewardWeekTemplate weekTemplate = new();
    public DailyRewardStatus status = DailyRewardStatus.NONE;

    public bool IsDayCollected(int day) => daysCollected.Contains(day);

    [JsonIgnore] public int LastDayNumber => weekTemplate.dailyRewards is [.., var last] ? last.id : 0;

    /// <summary>It waits until every other day is collected.</summary>
    [JsonIgnore] public bool CanCollectLastDay => currentDay >= LastDayNumber && weekTemplate.dailyRewards.TrueForAll(entry => entry.id == LastDayNumber || IsDayCollected(entry.id));

    public bool CanCollect(int day) => day <= currentDay && !IsDayCollected(day) && (day != LastDayNumber || CanCollectLastDay) && weekTemplate.dailyRewards.Exists(entry => entry.id == day);
}

/// <summary>Whether a week of gifts runs.</summary>
[TravelsByName(-1)]
public enum DailyRewardStatus
{
    NONE = -1,
    ONGOING = 0,
    ENDED = 1,
}

/// <summary>Collects the gift of a day.</summary>
public sealed class CollectDailyRewardRequest
{
    public int day;

    /// <summary>An ad was watched, which multiplies today's gift.</summary>
    public bool watchedAd;
}

public sealed class ResponseDailyRewardGetInfo : GameResponseBase
{
    /// <summary>When the next day begins.</summary>
    public DateTime nextDailyReset;
    public PlayerDailyReward? playerDailyReward;
}

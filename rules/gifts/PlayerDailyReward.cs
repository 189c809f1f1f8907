namespace Vantor;

/// <summary>A player's current week of daily gifts.</summary>
[PlayerRecord("PlayerDailyReward")]
public sealed class PlayerDailyReward
{
    /// <summary>When this week of gifts started. This is the time of a daily reset.</summary>
    public DateTime weekStartedAt;

    /// <summary>The number of the current day within this week of gifts, starting at 1.</summary>
    public int currentDay;
    public List<int> daysCollected = [];
    public DailyRewardWeekTemplate weekTemplate = new();
    public DailyRewardStatus status = DailyRewardStatus.NONE;

    public bool IsDayCollected(int day) => daysCollected.Contains(day);

    [JsonIgnore] public int LastDayNumber => weekTemplate.dailyRewards.LastOrDefault()?.id ?? 0;

    /// <summary>True if the player can collect the last gift of the week. This requires that all other gifts were collected.</summary>
    [JsonIgnore]
    public bool CanCollectLastDay
    {
        get
        {
            var otherGifts = weekTemplate.dailyRewards.Where(gift => gift.id != LastDayNumber);
            return currentDay >= LastDayNumber && otherGifts.All(gift => IsDayCollected(gift.id));
        }
    }

    public bool CanCollect(int day)
    {
        if (day == LastDayNumber && !CanCollectLastDay)
            return false;

        var hasGift = weekTemplate.dailyRewards.Exists(gift => gift.id == day);
        return hasGift && day <= currentDay && !IsDayCollected(day);
    }
}

/// <summary>Whether a player's week of gifts is still in progress.</summary>
[SerializedByName(-1)]
public enum DailyRewardStatus
{
    NONE = -1,
    ONGOING = 0,
    ENDED = 1,
}

/// <summary>Collects the gift for one day of the current week.</summary>
public sealed class CollectDailyRewardRequest
{
    public int day;

    /// <summary>True if the player has watched an ad to multiply the gift.</summary>
    public bool watchedAd;
}

public sealed class ResponseDailyRewardGetInfo : GameResponseBase
{
    /// <summary>When the next day of gifts starts.</summary>
    public DateTime nextDailyReset;
    public PlayerDailyReward? playerDailyReward;
}

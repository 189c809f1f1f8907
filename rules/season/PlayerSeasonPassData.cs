namespace Vantor.RuntimeData;

/// <summary>A player's progress in the season pass. Its id is the id of the season, whose settings must be passed to the methods.</summary>
[PlayerRecord("PlayerSeasonPassData")]
public class PlayerSeasonPassData : BaseData
{
    /// <summary>How many seconds before the end of a season the player can no longer buy the premium pass.</summary>
    const double CAN_BUY_PREMIUM_VALIDATION_SECONDS = 30;

    /// <summary>The levels of the season pass whose free reward the player has collected.</summary>
    public List<int> rewardsCollected = [];

    /// <summary>The levels of the season pass whose premium reward the player has collected.</summary>
    public List<int> premiumCollected = [];
    public bool premium;
    public int points;

    /// <summary>The ids of the relics whose points the player has collected.</summary>
    public List<string> relicsCollected = [];
    public OldSeasonPassData? oldSeason;
    public LastChancePurchaseSeasonPassData? lastChancePurchase;

    [JsonIgnore] public bool HasSeason => id.Length > 0;

    public bool HasUnlockedMilestone(SeasonPassMilestone milestone) => points >= milestone.points;

    public bool HasCollectedReward(SeasonPassMilestone milestone, bool isPremium) =>
        (isPremium ? premiumCollected : rewardsCollected).Contains(milestone.level);

    /// <summary>Checks whether the player can collect a reward. The last milestone has no free reward.</summary>
    public bool CanCollect(SeasonPassMilestone milestone, bool isPremium)
    {
        if (!HasUnlockedMilestone(milestone) || HasCollectedReward(milestone, isPremium))
            return false;
        return isPremium ? premium : !milestone.isLast;
    }

    /// <summary>Returns the level of the season pass that the player reaches next, or the last one if there is no further level.</summary>
    public int GetCurrentLevel(SeasonPassData season)
    {
        var (previousMilestone, nextMilestone) = GetCurrentMilestoneRange(season);
        var currentMilestone = nextMilestone ?? previousMilestone;
        return currentMilestone?.level ?? 0;
    }

    /// <summary>Returns the last milestone that the player has reached, and the next one. Each of them can be null.</summary>
    public (SeasonPassMilestone? Previous, SeasonPassMilestone? Next) GetCurrentMilestoneRange(SeasonPassData season)
    {
        SeasonPassMilestone? previous = null;
        foreach (var milestone in season.milestones)
        {
            if (!HasUnlockedMilestone(milestone))
                return (previous, Next: milestone);
            previous = milestone;
        }

        return (previous, Next: null);
    }

    /// <summary>Returns the milestones of which the player can collect at least one reward now.</summary>
    public List<SeasonPassMilestone> GetAnyUncollectedMilestones(SeasonPassData season) =>
        [.. season.milestones.Where(milestone => CanCollect(milestone, isPremium: false) || CanCollect(milestone, isPremium: true))];

    /// <summary>Returns how many rewards the player can collect now.</summary>
    public int GetAmountUncollectedMilestones(SeasonPassData season)
    {
        var amount = 0;
        foreach (var milestone in season.milestones)
        {
            if (CanCollect(milestone, isPremium: false))
                amount++;
            if (CanCollect(milestone, isPremium: true))
                amount++;
        }

        return amount;
    }

    public bool CanBuyPremiumPass(SeasonPassData? season, DateTime now)
    {
        if (!HasSeason || season is null || premium)
            return false;

        var remainingTime = season.endDate - now;
        return remainingTime.TotalSeconds > CAN_BUY_PREMIUM_VALIDATION_SECONDS;
    }
}

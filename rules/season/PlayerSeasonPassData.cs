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
    public bool CanCollect(SeasonPassMilestone milestone, bool isPremium) =>
        HasUnlockedMilestone(milestone) && (isPremium ? premium : !milestone.isLast) && !HasCollectedReward(milestone, isPremium);

    /// <summary>Returns the level of the season pass that the player reaches next, or the last one if there is no further level.</summary>
    public int GetCurrentLevel(SeasonPassData season) => (GetCurrentMilestoneRange(season) is var (last, next) ? next ?? last : null)?.level ?? 0;

    /// <summary>Returns the last milestone that the player has reached, and the next one. Each of them can be null.</summary>
    public (SeasonPassMilestone? Previous, SeasonPassMilestone? Next) GetCurrentMilestoneRange(SeasonPassData season)
    {
        SeasonPassMilestone? previous = null;
        foreach (var milestone in season.milestones)
        {
            if (milestone.points > points)
                return (previous, milestone);
            previous = milestone;
        }

        return (previous, null);
    }

    public List<SeasonPassMilestone> GetAnyUncollectedMilestones(SeasonPassData season) =>
        [.. season.milestones.Where(milestone => CanCollect(milestone, false) || CanCollect(milestone, true))];

    /// <summary>Returns how many rewards the player can collect now.</summary>
    public int GetAmountUncollectedMilestones(SeasonPassData season)
    {
        var amount = 0;
        foreach (var milestone in season.milestones)
            amount += (CanCollect(milestone, false) ? 1 : 0) + (CanCollect(milestone, true) ? 1 : 0);
        return amount;
    }

    public bool CanBuyPremiumPass(SeasonPassData? season, DateTime now) =>
        HasSeason && !premium && season is not null && (season.endDate - now).TotalSeconds > CAN_BUY_PREMIUM_VALIDATION_SECONDS;
}

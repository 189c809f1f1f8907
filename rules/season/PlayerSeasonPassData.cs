namespace Vantor.RuntimeData;

/// <summary>A player's season pass; it bears the season's id. What a question needs of that season is handed in.</summary>
[PlayerRecord("PlayerSeasonPassData")]
public class PlayerSeasonPassData : BaseData
{
    /// <summary>So near its end a season sells no pass any more.</summary>
    const double CAN_BUY_PREMIUM_VALIDATION_SECONDS = 30;

    /// <summary>Levels of which the free reward was collected.</summary>
    public List<int> rewardsCollected = [];

    /// <summary>Levels of which the premium reward was collected.</summary>
    public List<int> premiumCollected = [];
    public bool premium;
    public int points;

    /// <summary>Items whose points were collected.</summary>
    public List<string> relicsCollected = [];
    public OldSeasonPassData? oldSeason;
    public LastChancePurchaseSeasonPassData? lastChancePurchase;

    [JsonIgnore] public bool HasSeason => id.Length > 0;

    public bool HasUnlockedMilestone(SeasonPassMilestone milestone) => points >= milestone.points;

    public bool HasCollectedReward(SeasonPassMilestone milestone, bool isPremium) => (isPremium ? premiumCollected : rewardsCollected).Contains(milestone.level);

    /// <summary>The free reward of the last milestone is for nobody.</summary>
    public bool CanCollect(SeasonPassMilestone milestone, bool isPremium) =>
        HasUnlockedMilestone(milestone) && (isPremium ? premium : !milestone.isLast) && !HasCollectedReward(milestone, isPremium);

    /// <summary>The level that the player works towards, or the last one.</summary>
    public int GetCurrentLevel(SeasonPassData season) => (GetCurrentMilestoneRange(season) is var (last, next) ? next ?? last : null)?.level ?? 0;

    /// <summary>The last milestone that is reached, and the next one.</summary>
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

    /// <summary>How many rewards wait.</summary>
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

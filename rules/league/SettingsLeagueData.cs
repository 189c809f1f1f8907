namespace Vantor.SettingsData;

/// <summary>The rules of the weekly league. Hours count from the start of the week.</summary>
public class SettingsLeagueData : BaseData
{
    /// <summary>Before registration ends: from then on, who registers waits until he is in.</summary>
    public int syncRegisterMinsBeforeLateReg;

    /// <summary>Between two attempts of a registration that hangs.</summary>
    public int syncRegisterMinsAfterAsync;
    public float activeTimeHours;
    public float downTimeHours;

    /// <summary>Until then everybody can register.</summary>
    public float registerUntilHours;

    /// <summary>Until then there is a last chance.</summary>
    public float lateRegisterUntilHours;
    public int groupCacheExpireSecs;
    public int leagueCacheExpireSecs;

    /// <summary>How many finds count.</summary>
    public int scoreItemAmount;
    public RequirementData[] requirementsData = [];

    /// <summary>The bonus of the week for which these rules are.</summary>
    public SeasonModifierData? seasonModifier;

    /// <summary>From the lowest up.</summary>
    public List<DivisionData> divisions = [];
    public List<SeasonModifierData> seasonModifiers = [];

    public DivisionData? GetDivisionByOrder(int order) => divisions.Find(division => division.order == order);

    public DivisionData? GetDivisionById(string id) => divisions.Find(division => division.id == id);

    public SeasonModifierData? GetSeasonModifier(int season) => seasonModifiers.Find(modifier => modifier.season == season);

    public void OderDivisions() => divisions = [.. divisions.OrderBy(static division => division.order)];
}

/// <summary>One rung of the league's ladder.</summary>
public class DivisionData
{
    public string id = "";
    public int registerCostSc;
    public int groupSize;

    /// <summary>How many of the first go up, and of the last go down.</summary>
    public int promotes;
    public int demotes;

    /// <summary>From 1, the lowest.</summary>
    public int order;

    /// <summary>What it adds to a player's net worth.</summary>
    public long networth;
    public List<RewardsPerPosition> rewardsPerPosition = [];

    /// <summary>If there is one, nobody goes up, and everybody behind this place goes down.</summary>
    public int? mustStay;

    public CostData GetRegisterCost() => Currencies.CreateCost(CurrencyType.SC, registerCostSc);

    public List<RewardValueDataWithString> GetRewardPerPosition(int position) =>
        rewardsPerPosition.Find(range => range.positionRange is [var first, var last, ..] && position >= first && position <= last)?.rewards ?? [];

    /// <summary>What one can win here: one entry for each kind, with the most that a place brings.</summary>
    public RewardValueDataWithString[] GetPossibleRewards() =>
    [
        .. rewardsPerPosition.SelectMany(static range => range.rewards).GroupBy(static reward => reward.GetRewardSubType()).Select(static same => new RewardValueDataWithString
        {
            rewardType = same.First().rewardType,
            rewardSubType = same.First().rewardSubType,
            value = same.Max(static reward => reward.value),
        }),
    ];

    public PlayerLeagueAllocation GetPlayerLeagueAllocation(int position)
    {
        if (mustStay is >= 1 and var last)
            return position > last ? PlayerLeagueAllocation.DOWN : PlayerLeagueAllocation.STAY;
        return position <= promotes ? PlayerLeagueAllocation.UP
            : position <= groupSize - demotes || order <= 1 ? PlayerLeagueAllocation.STAY
            : PlayerLeagueAllocation.DOWN;
    }
}

public class RewardsPerPosition
{
    /// <summary>The first and the last place.</summary>
    public List<int> positionRange = [];
    public List<RewardValueDataWithString> rewards = [];
}

namespace Vantor.SettingsData;

/// <summary>The rules of the league, which takes place every week. It is active for activeTimeHours, and then pauses for downTimeHours.</summary>
public class SettingsLeagueData : BaseData
{
    /// <summary>The number of minutes at the end of regular registration in which new registrations are completed immediately.
    /// Earlier ones stay pending for a while.</summary>
    public int syncRegisterMinsBeforeLateReg;

    /// <summary>How many minutes the client waits before it repeats a registration that hasn't been completed.</summary>
    public int syncRegisterMinsAfterAsync;
    public float activeTimeHours;
    public float downTimeHours;

    /// <summary>When regular registration for the league ends, in hours after the start of the week.
    /// After that, players can still register until <see cref="lateRegisterUntilHours" />.</summary>
    public float registerUntilHours;

    /// <summary>When late registration ends, in hours after the start of the week.</summary>
    public float lateRegisterUntilHours;
    public int groupCacheExpireSecs;
    public int leagueCacheExpireSecs;

    /// <summary>How many items count for a player's score.</summary>
    public int scoreItemAmount;
    public RequirementData[] requirementsData = [];

    /// <summary>The bonus that certain items get in the current week.</summary>
    public SeasonModifierData? seasonModifier;

    /// <summary>All divisions, starting with the lowest.</summary>
    public List<DivisionData> divisions = [];
    public List<SeasonModifierData> seasonModifiers = [];

    public DivisionData? GetDivisionByOrder(int order) => divisions.Find(division => division.order == order);

    public DivisionData? GetDivisionById(string id) => divisions.Find(division => division.id == id);

    public SeasonModifierData? GetSeasonModifier(int season) => seasonModifiers.Find(modifier => modifier.season == season);

    public void OderDivisions() => divisions = [.. divisions.OrderBy(static division => division.order)];
}

/// <summary>One division of the league.</summary>
public class DivisionData
{
    public string id = "";
    public int registerCostSc;
    public int groupSize;

    /// <summary>How many players of a group, counted from the top, move to a higher division after the week.</summary>
    public int promotes;

    /// <summary>How many players of a group, counted from the bottom, move to a lower division after the week.</summary>
    public int demotes;

    /// <summary>The place of this division among all divisions. The lowest one is 1.</summary>
    public int order;

    /// <summary>The net worth that a player gets for being in this division.</summary>
    public long networth;
    public List<RewardsPerPosition> rewardsPerPosition = [];

    /// <summary>If this is set, no player moves to a higher division. Players up to this position stay, and all others move to a lower division.</summary>
    public int? mustStay;

    public CostData GetRegisterCost() => Currencies.CreateCost(CurrencyType.SC, registerCostSc);

    public List<RewardValueDataWithString> GetRewardPerPosition(int position) =>
        rewardsPerPosition.Find(range => range.ContainsPosition(position))?.rewards ?? [];

    /// <summary>Returns the rewards that players can win in this division, each with its highest possible amount.</summary>
    public RewardValueDataWithString[] GetPossibleRewards()
    {
        var allRewards = rewardsPerPosition.SelectMany(static range => range.rewards);
        var rewardsByKind = allRewards.GroupBy(static reward => reward.GetRewardSubType());
        return [.. rewardsByKind.Select(static rewards => new RewardValueDataWithString
        {
            rewardType = rewards.First().rewardType,
            rewardSubType = rewards.First().rewardSubType,
            value = rewards.Max(static reward => reward.value),
        })];
    }

    /// <summary>Returns whether the player with this position in a group moves to another division after the week.</summary>
    public PlayerLeagueAllocation GetPlayerLeagueAllocation(int position)
    {
        // with this setting, nobody moves up
        if (mustStay >= 1)
            return position <= mustStay ? PlayerLeagueAllocation.STAY : PlayerLeagueAllocation.DOWN;

        if (position <= promotes)
            return PlayerLeagueAllocation.UP;

        var isLowestDivision = order <= 1;
        var isAmongLast = position > groupSize - demotes;
        return isAmongLast && !isLowestDivision ? PlayerLeagueAllocation.DOWN : PlayerLeagueAllocation.STAY;
    }
}

public class RewardsPerPosition
{
    /// <summary>The first and the last position of the players who get these rewards.</summary>
    public List<int> positionRange = [];
    public List<RewardValueDataWithString> rewards = [];

    public bool ContainsPosition(int position) => positionRange.Count >= 2 && position >= positionRange[0] && position <= positionRange[1];
}

namespace Vantor.SettingsData;

/// <summary>All levels that players reach by their net worth, starting with the lowest.</summary>
public class MilestonesNetworthConfigData : BaseData
{
    public const int MAX_LEVEL_NETWORTH_PLACEHOLDER = -1;
    public const string MIN_LEVEL_ICON = "Icon_Networth_level_1";

    public MilestoneNetworthData[] milestoneXNetworth = [];

    /// <summary>Returns the level that a player with this net worth has reached. It is 0 if the net worth is too low for the first level.</summary>
    public int GetLevelForNetworth(long networth) =>
        milestoneXNetworth.TakeWhile(milestone => milestone.networth <= networth).LastOrDefault()?.level ?? 0;

    public MilestoneNetworthData? GetMilestoneByLevel(int level) => Array.Find(milestoneXNetworth, milestone => milestone.level == level);

    /// <summary>Returns the net worth at which a level begins, and at which the next one begins.
    /// For the last level, the second value is <see cref="MAX_LEVEL_NETWORTH_PLACEHOLDER" />. For an unknown level, both are -1.</summary>
    public (int Min, int Max) GetMinMaxNetworthByLevel(int level)
    {
        // level 0 has no milestone of its own, and ends at the first one
        if (level == 0)
            return (0, milestoneXNetworth[0].networth);

        var index = Array.FindIndex(milestoneXNetworth, milestone => milestone.level == level);
        if (index < 0)
            return (-1, -1);

        var nextMilestone = milestoneXNetworth.ElementAtOrDefault(index + 1);
        return (milestoneXNetworth[index].networth, nextMilestone?.networth ?? MAX_LEVEL_NETWORTH_PLACEHOLDER);
    }

    public string GetIconForLevel(int level) => GetMilestoneByLevel(level)?.GetIconAddress() ?? MIN_LEVEL_ICON;

    /// <summary>Returns the highest net-worth level whose reward the player can still collect, or -1 if there is none.</summary>
    public int GetLastUncollectedLevel(PlayerMilestonesNetworthData collected, int highestLevelNetworth)
    {
        var lastUncollected = Array.FindLast(milestoneXNetworth,
            milestone => milestone.level <= highestLevelNetworth && !collected.HasCollected(milestone.level));
        return lastUncollected?.level ?? -1;
    }

    public int GetMaxLevel() => milestoneXNetworth[^1].level;
}

public class MilestoneNetworthData
{
    const int LAST_ICON = 21;

    public int level;
    public int networth;

    /// <summary>The rewards for reaching this net-worth level. The first one is a mystery box.</summary>
    public RewardValueDataWithString[]? rewards;

    public string GetIconAddress() => $"Icon_Networth_level_{Math.Min(level + 1, LAST_ICON)}";
}

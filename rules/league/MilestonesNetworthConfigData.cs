namespace Vantor.SettingsData;

/// <summary>All net-worth levels, in rising order.</summary>
public class MilestonesNetworthConfigData : BaseData
{
    public const int MAX_LEVEL_NETWORTH_PLACEHOLDER = -1;
    public const string MIN_LEVEL_ICON = "Icon_Networth_level_1";

    public MilestoneNetworthData[] milestoneXNetworth = [];

    /// <summary>Returns the highest level that can be reached with this net worth, or 0 if it is too low for the first.</summary>
    public int GetLevelForNetworth(long networth) =>
        milestoneXNetworth.TakeWhile(milestone => milestone.networth <= networth).LastOrDefault()?.level ?? 0;

    public MilestoneNetworthData? GetMilestoneByLevel(int level) => Array.Find(milestoneXNetworth, milestone => milestone.level == level);

    /// <summary>Returns the net worth at which a level begins and ends. For the last level, the end is <see cref="MAX_LEVEL_NETWORTH_PLACEHOLDER" />.</summary>
    public (int Min, int Max) GetMinMaxNetworthByLevel(int level)
    {
        if (level == 0)
            return (0, milestoneXNetworth[0].networth);
        var index = Array.FindIndex(milestoneXNetworth, milestone => milestone.level == level);
        if (index < 0)
            return (-1, -1);
        return (milestoneXNetworth[index].networth,
            index + 1 < milestoneXNetworth.Length ? milestoneXNetworth[index + 1].networth : MAX_LEVEL_NETWORTH_PLACEHOLDER);
    }

    public string GetIconForLevel(int level) => GetMilestoneByLevel(level)?.GetIconAddress() ?? MIN_LEVEL_ICON;

    /// <summary>Returns the highest level whose reward the player can still collect, or -1 if there is none.</summary>
    public int GetLastUncollectedLevel(PlayerMilestonesNetworthData collected, int highestLevelNetworth) =>
        Array.FindLast(milestoneXNetworth, milestone => milestone.level <= highestLevelNetworth && !collected.HasCollected(milestone.level))?.level ?? -1;

    public int GetMaxLevel() => milestoneXNetworth[^1].level;
}

public class MilestoneNetworthData
{
    const int LAST_ICON = 21;

    public int level;
    public int networth;

    /// <summary>The rewards for this level. The first one is a mystery box.</summary>
    public RewardValueDataWithString[]? rewards;

    public string GetIconAddress() => $"Icon_Networth_level_{Math.Min(level + 1, LAST_ICON)}";
}

namespace Vantor.SettingsData;

/// <summary>The experience that each level takes.</summary>
public class PlayerLevelData : BaseData
{
    public const int MAX_LEVEL_XP_PLACEHOLDER = -1;

    const int LastDoubled = 40;

    public LevelXPPair[] playerLevelxExp = [];

    /// <summary>In rising order.</summary>
    public LevelXPPair[] tiersXpPerLevel = [];
    public LevelRewardPair[] levelReward = [];

    /// <summary>Where the bar of a level begins and ends; the highest level has no end.</summary>
    public (int Min, int Max) GetCurrentLevelXPMinMax(int currentLevel)
    {
        var index = Array.FindIndex(tiersXpPerLevel, tier => tier.level == currentLevel);
        if (index < 0)
            return (-1, -1);
        return (0, index + 1 < tiersXpPerLevel.Length ? tiersXpPerLevel[index + 1].xp : MAX_LEVEL_XP_PLACEHOLDER);
    }

    /// <summary>Gives a player experience, and the levels that it reaches; each level counts from 0 again.</summary>
    public void AddExperience(PlayerStatusData status, int amount)
    {
        status.experience += amount;
        while (GetCurrentLevelXPMinMax(status.level).Max is > 0 and var needed && status.experience >= needed)
            (status.level, status.experience) = (status.level + 1, status.experience - needed);
    }

    /// <summary>All that a player has gained since his first level.</summary>
    public long CountExperience(PlayerStatusData status) =>
        status.experience + Enumerable.Range(1, Math.Max(0, status.level - 1)).Sum(level => (long)Math.Max(0, GetCurrentLevelXPMinMax(level).Max));

    /// <summary>What the player gets for reaching a level.</summary>
    public RewardValueData[] GetRewards(int level) => Array.Find(levelReward, reward => reward.level == level)?.rewardsData ?? [];

    /// <summary>Whether a play may double what a level brings. Newcomers have enough to see, and late levels pay for several auctions as it is.</summary>
    public static bool IsDoubled(int level, GlobalAdsData ads) => level >= ads.GetLowestLevelForInterstitial() && level <= LastDoubled;

    public int GetMaxLevel() => tiersXpPerLevel[^1].level;
}

/// <summary>The experience that reaches a level from the one before.</summary>
public class LevelXPPair
{
    public int level;
    public int xp = 1;
}

public class LevelRewardPair
{
    public int level;
    public RewardValueData[] rewardsData = [];
}

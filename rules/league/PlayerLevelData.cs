namespace Vantor.SettingsData;

/// <summary>The experience that players need for each level, and the rewards for reaching it.</summary>
public class PlayerLevelData : BaseData
{
    public const int MAX_LEVEL_XP_PLACEHOLDER = -1;

    const int LastDoubledLevel = 40;

    public LevelXPPair[] playerLevelxExp = [];

    /// <summary>The experience that is needed to reach each level from the previous one, starting with level 1.</summary>
    public LevelXPPair[] tiersXpPerLevel = [];
    public LevelRewardPair[] levelReward = [];

    /// <summary>Returns the experience that a player has at the beginning and at the end of a level. In each level, it starts again at 0.
    /// For the highest level, the end is <see cref="MAX_LEVEL_XP_PLACEHOLDER" />. For an unknown level, both values are -1.</summary>
    public (int Min, int Max) GetCurrentLevelXPMinMax(int currentLevel)
    {
        var index = Array.FindIndex(tiersXpPerLevel, tier => tier.level == currentLevel);
        if (index < 0)
            return (-1, -1);

        // each entry contains the experience that leads to it from the previous level
        var nextLevel = tiersXpPerLevel.ElementAtOrDefault(index + 1);
        return (0, nextLevel?.xp ?? MAX_LEVEL_XP_PLACEHOLDER);
    }

    /// <summary>Adds experience to a player, and raises the player's level if it is enough. Each level starts with an experience of 0.</summary>
    public void AddExperience(PlayerStatusData status, int amount)
    {
        status.experience += amount;
        while (CanReachNextLevel(status))
        {
            status.experience -= GetExperienceForNextLevel(status.level);
            status.level++;
        }
    }

    bool CanReachNextLevel(PlayerStatusData status)
    {
        var neededExperience = GetExperienceForNextLevel(status.level);
        return neededExperience > 0 && status.experience >= neededExperience;
    }

    /// <summary>Returns how much experience a player needs to get from this level to the next one. It is -1 if there is no next level.</summary>
    int GetExperienceForNextLevel(int level) => GetCurrentLevelXPMinMax(level).Max;

    /// <summary>Returns the experience that a player has gained in all levels together.</summary>
    public long GetTotalExperience(PlayerStatusData status)
    {
        var total = status.experience;
        for (var completedLevel = 1; completedLevel < status.level; completedLevel++)
            total += Math.Max(0, GetExperienceForNextLevel(completedLevel));
        return total;
    }

    /// <summary>Returns the rewards for reaching a level.</summary>
    public RewardValueData[] GetRewards(int level) => Array.Find(levelReward, reward => reward.level == level)?.rewardsData ?? [];

    /// <summary>Checks whether the player can double the rewards of a level by watching an ad.
    /// The first levels don't offer this, nor do the last ones, which have high rewards anyway.</summary>
    public static bool CanDoubleRewardsWithAd(int level, GlobalAdsData ads) => level >= ads.GetLowestLevelForInterstitial() && level <= LastDoubledLevel;

    public int GetMaxLevel() => tiersXpPerLevel[^1].level;
}

/// <summary>The experience that is needed to get from the previous level to this one.</summary>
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

namespace Vantor;

/// <summary>Claims the rewards of all levels that are owed.</summary>
public sealed class CollectLevelRewardRequest
{
    /// <summary>An advertisement was watched to the end, which doubles them.</summary>
    public bool viewAd;
}

/// <summary>What was paid.</summary>
public sealed class LevelUpResponse : GameResponseBase
{
    public RewardValueData[] collectedRewards = [];
}

namespace Vantor;

/// <summary>Collects the rewards of all levels that the player has reached since the last time.</summary>
public sealed class CollectLevelRewardRequest
{
    /// <summary>True if the player has watched an ad, which doubles the rewards.</summary>
    public bool viewAd;
}

/// <summary>The answer to collecting the rewards of new levels. It contains what the player has received.</summary>
public sealed class LevelUpResponse : GameResponseBase
{
    public RewardValueData[] collectedRewards = [];
}

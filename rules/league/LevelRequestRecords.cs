namespace Vantor;

/// <summary>Requests the rewards of all levels that the player has reached without collecting them.</summary>
public sealed class CollectLevelRewardRequest
{
    /// <summary>True if the player has watched an ad, which doubles the rewards.</summary>
    public bool viewAd;
}

/// <summary>Contains the rewards that the player has received.</summary>
public sealed class LevelUpResponse : GameResponseBase
{
    public RewardValueData[] collectedRewards = [];
}

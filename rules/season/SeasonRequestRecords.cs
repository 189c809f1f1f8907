namespace Vantor;

/// <summary>Collects the reward for a level of the season pass.</summary>
public sealed class CollectSeasonRewardRequest
{
    public string seasonId = "";
    public int level;

    /// <summary>True for the premium reward, false for the free one.</summary>
    public bool premium;
}

/// <summary>Collects the points of a relic that the player has found.</summary>
public sealed class CollectRelicPointsRequest
{
    public string seasonId = "";
    public string itemConfigId = "";
}

/// <summary>Collects the rewards that are left from the previous season.</summary>
public sealed class CollectOldSeasonRewardsRequest
{
    public string seasonId = "";
}

/// <summary>The answer to requests about the season pass. It has no fields of its own, because every answer can contain the player's season pass.</summary>
public sealed class SeasonPassResponse : GameResponseBase;

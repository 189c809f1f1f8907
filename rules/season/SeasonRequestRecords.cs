namespace Vantor;

/// <summary>Collects the reward of a level.</summary>
public sealed class CollectSeasonMilestoneRequest
{
    public string seasonId = "";
    public int level;

    /// <summary>The reward of the pass rather than the free one.</summary>
    public bool premium;
}

/// <summary>Collects the points of a relic that the player has found.</summary>
public sealed class CollectRelicPointsRequest
{
    public string seasonId = "";
    public string itemConfigId = "";
}

/// <summary>Collects what was left in the season before.</summary>
public sealed class CollectOldSeasonRequest
{
    public string seasonId = "";
}

/// <summary>What the season pass answers: the player's records come along.</summary>
public sealed class SeasonPassResponse : GameResponseBase;

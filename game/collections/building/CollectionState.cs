namespace Vantor.RuntimeData;

/// <summary>What a collection asks of the player now.</summary>
public enum CollectionState
{
    /// <summary>It can't be opened yet.</summary>
    INACTIVE = 0,
    ACTIVE = 1,

    /// <summary>Full: its reward waits.</summary>
    REWARD = 2,
    COMPLETED = 3,
}

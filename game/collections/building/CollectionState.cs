namespace Vantor.RuntimeData;

/// <summary>The state of a collection, as the grid shows it.</summary>
public enum CollectionState
{
    /// <summary>The player can't open the collection's room yet.</summary>
    INACTIVE = 0,
    ACTIVE = 1,

    /// <summary>All slots are filled, and the reward can be collected.</summary>
    REWARD = 2,
    COMPLETED = 3,
}

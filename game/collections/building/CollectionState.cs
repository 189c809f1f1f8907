namespace Vantor.RuntimeData;

/// <summary>The state of a collection, as the grid shows it.</summary>
public enum CollectionState
{
    /// <summary>The collection can't be opened yet.</summary>
    INACTIVE = 0,
    ACTIVE = 1,

    /// <summary>All slots are filled, and the reward can be collected.</summary>
    REWARD = 2,
    COMPLETED = 3,
}

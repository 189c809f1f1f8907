namespace Vantor;

/// <summary>The outcome of a bargain.</summary>
[TravelsByName(-1)]
public enum BargainState
{
    NONE = -1,
    SUCCESS = 0,
    CONSIDERING = 1,
    FAILED = 2,
}

/// <summary>Whether a scout searches for items of a collection or of a category.</summary>
[TravelsByName(0)]
public enum ScoutType
{
    NONE = 0,
    COLLECTION = 1,
    CATEGORY = 2,
}

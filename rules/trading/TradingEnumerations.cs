namespace Vantor;

/// <summary>The seller's reaction when the player bargains at the flea market.</summary>
[SerializedByName(-1)]
public enum BargainState
{
    NONE = -1,
    SUCCESS = 0,
    CONSIDERING = 1,
    FAILED = 2,
}

/// <summary>Whether a scout searches for the items of a collection or of a category. Scouts make these items appear more often.</summary>
[SerializedByName(0)]
public enum ScoutType
{
    NONE = 0,
    COLLECTION = 1,
    CATEGORY = 2,
}

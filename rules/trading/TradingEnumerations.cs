namespace Vantor;

/// <summary>The outcome of a bargain.</summary>
public enum BargainState
{
    NONE = -1,
    SUCCESS = 0,
    CONSIDERING = 1,
    FAILED = 2,
}

/// <summary>What a collector's scout looks for.</summary>
public enum ScoutType
{
    NONE = 0,
    COLLECTION = 1,
    CATEGORY = 2,
}

namespace Vantor;

/// <summary>The state of the season pass for a player.</summary>
[SerializedByName(-1)]
public enum SeasonStatusType
{
    NONE = -1,
    DISABLE = 0,
    IN_PROGRESS = 1,
    WAIT_NEXT = 2,
    LOCKED = 3,
}

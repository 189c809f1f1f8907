namespace Vantor;

/// <summary>The look of a reward box for daily tasks.</summary>
[SerializedByName(-1)]
public enum DailyTaskBoxType
{
    NONE = -1,
    BRONZE = 0,
    SILVER = 1,
    GOLD = 2,
}

namespace Vantor;

/// <summary>The look of a daily task's box.</summary>
public enum DailyTaskBoxType
{
    NONE = -1,
    BRONZE = 0,
    SILVER = 1,
    GOLD = 2,
}

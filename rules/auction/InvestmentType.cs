namespace Vantor;

/// <summary>How much money a player needs for an auction.</summary>
[SerializedByName(-1)]
public enum InvestmentType
{
    NONE = -1,
    LOW = 0,
    MEDIUM = 1,
    HIGH = 2,
    LENGTH = 3,
}

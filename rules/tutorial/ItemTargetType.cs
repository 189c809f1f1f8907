namespace Vantor.Tutorial;

/// <summary>Which items a step or a guidance target means.</summary>
public enum ItemTargetType
{
    LOCAL_ITEM = 0,
    FIRST_AUCTION_ITEM = 1,
    SECOND_AUCTION_ITEM = 2,
    ANY_ITEM = 3,
}

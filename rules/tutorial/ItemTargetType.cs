namespace Vantor.Tutorial;

/// <summary>Which item a step of the tutorial refers to.</summary>
public enum ItemTargetType
{
    LOCAL_ITEM = 0,
    FIRST_AUCTION_ITEM = 1,
    SECOND_AUCTION_ITEM = 2,
    ANY_ITEM = 3,
}

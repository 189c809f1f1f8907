namespace Vantor.Tutorial;

/// <summary>The item to which a step of the tutorial points.</summary>
public enum ItemTargetType
{
    LOCAL_ITEM = 0,
    FIRST_AUCTION_ITEM = 1,
    SECOND_AUCTION_ITEM = 2,
    ANY_ITEM = 3,
}

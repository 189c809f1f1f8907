namespace Vantor;

/// <summary>The properties by which lists of items can be sorted.</summary>
[SerializedByName]
public enum ItemSorter
{
    NONE = 0,
    ACQUISITION_DATE = 1,
    RARITY = 2,
    CATEGORY = 3,
    STATE = 4,
    PRICE = 5,
    NAME = 6,
    COLLECTION = 7,
    LEAGUE = 8,
    BIG_FIVE = 9,
    NETWORTH = 10,
}

namespace Vantor;

/// <summary>The properties by which lists of items can be filtered.</summary>
[SerializedByName]
public enum ItemFilter
{
    NONE = 0,
    RARITY = 1,
    CATEGORY = 2,
    COLLECTION = 3,
    STATE = 4,
    TYPE = 5,
    HAS_DISCOVERED = 6,
    HAS_COLLECTION = 7,
    LEAGUE = 8,
    FRAME_TYPE = 9,
    COLLECTION_BIG_FIVE = 10,
    COLLECTION_TYPE = 11,
    APPRAISAL_STATUS = 12,
    LEAGUE_USED = 13,
}

namespace Vantor;

/// <summary>How rare an item is.</summary>
public enum Rarity
{
    NONE = -1,
    COMMON = 0,
    UNCOMMON = 1,
    RARE = 2,
    EPIC = 3,
    LEGENDARY = 4,
}

/// <summary>The condition of an item.</summary>
public enum ItemState
{
    NORMAL = 0,
    BROKEN = 1,
    DIRTY = 2,
}

/// <summary>What is known of an item's worth.</summary>
public enum AppraisalStatus
{
    NONE = -1,
    UNAPPRAISED = 0,
    REPLICA = 1,
    AUTHENTIC = 2,
    SPECIAL_EDITION = 3,
    UNAPPRAISABLE = 4,
}

/// <summary>What an item is to the assembly workshops.</summary>
public enum ItemType
{
    NORMAL = 0,
    PART = 1,
    FRAME = 2,
    ASSEMBLED_ITEM = 3,
}

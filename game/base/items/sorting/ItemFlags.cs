namespace Vantor;

// sets of accepted values; an empty set accepts all items

[Flags]
public enum ItemStateFlag
{
    NORMAL = 2,
    BROKEN = 4,
    DIRTY = 8,
}

[Flags]
public enum ItemRarityFlag
{
    COMMON = 1,
    UNCOMMON = 2,
    RARE = 4,
    EPIC = 8,
    LEGENDARY = 16,
}

[Flags]
public enum ItemTypeFlag
{
    NORMAL = 1,
    PART = 2,
    FRAME = 4,
    ASSEMBLED_ITEM = 8,
}

[Flags]
public enum FrameTypeFlag
{
    VEHICLE = 1,
    AIRCRAFT = 2,
    WATERCRAFT = 4,
}

[Flags]
public enum CollectionTypeFlag
{
    NONE = 1,
    NORMAL = 2,
    BIG_5 = 4,
    SPECIAL = 8,
}

[Flags]
public enum AppraisalStatusFlag
{
    UNAPPRAISED = 1,
    REPLICA = 2,
    AUTHENTIC = 4,
    SPECIAL_EDITION = 8,
    UNAPPRAISABLE = 16,
}

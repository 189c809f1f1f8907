namespace Vantor;

/// <summary>A set of item states that an item list accepts. An empty set accepts all.</summary>
[Flags]
public enum ItemStateFlag
{
    NORMAL = 2,
    BROKEN = 4,
    DIRTY = 8,
}

/// <summary>A set of rarities that an item list accepts. An empty set accepts all.</summary>
[Flags]
public enum ItemRarityFlag
{
    COMMON = 1,
    UNCOMMON = 2,
    RARE = 4,
    EPIC = 8,
    LEGENDARY = 16,
}

/// <summary>A set of item types that an item list accepts. An empty set accepts all.</summary>
[Flags]
public enum ItemTypeFlag
{
    NORMAL = 1,
    PART = 2,
    FRAME = 4,
    ASSEMBLED_ITEM = 8,
}

/// <summary>A set of vehicle frame types that an item list accepts. An empty set accepts all.</summary>
[Flags]
public enum FrameTypeFlag
{
    VEHICLE = 1,
    AIRCRAFT = 2,
    WATERCRAFT = 4,
}

/// <summary>A set of collection types that an item list accepts. An empty set accepts all.</summary>
[Flags]
public enum CollectionTypeFlag
{
    NONE = 1,
    NORMAL = 2,
    BIG_5 = 4,
    SPECIAL = 8,
}

/// <summary>A set of appraisal statuses that an item list accepts. An empty set accepts all.</summary>
[Flags]
public enum AppraisalStatusFlag
{
    UNAPPRAISED = 1,
    REPLICA = 2,
    AUTHENTIC = 4,
    SPECIAL_EDITION = 8,
    UNAPPRAISABLE = 16,
}

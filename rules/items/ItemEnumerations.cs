namespace Vantor;

/// <summary>How rare an item is.</summary>
[SerializedByName]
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
[SerializedByName]
public enum ItemState
{
    NORMAL = 0,
    BROKEN = 1,
    DIRTY = 2,
}

/// <summary>Whether an item was appraised, and with which result. The result changes its value.</summary>
[SerializedByName]
public enum AppraisalStatus
{
    NONE = -1,
    UNAPPRAISED = 0,
    REPLICA = 1,
    AUTHENTIC = 2,
    SPECIAL_EDITION = 3,
    UNAPPRAISABLE = 4,
}

/// <summary>The role of an item in the assembly of vehicles. NORMAL items have none.</summary>
[SerializedByName(0)]
public enum ItemType
{
    NORMAL = 0,
    PART = 1,
    FRAME = 2,
    ASSEMBLED_ITEM = 3,
}

/// <summary>The types of boxes in which items are packed at auctions.</summary>
[SerializedByName]
public enum BoxType
{
    NONE = -1,
    COLLECTION = 0,
    JUNK = 1,
    JUNK_JACKPOT = 2,
    ART_MUSIC_ENTERTAINMENT = 3,
    ARTIFACTS = 4,
    AUTOMOBILES_AND_VEHICLES = 5,
    CLOTHING_AND_FASHION = 6,
    CURRENCY_JEWELRY = 7,
    EQUIPMENT_AND_UTILITIES = 8,
    HOME_AND_FURNITURE = 9,
    MILITARY_WEAPONS = 10,
    NATURE = 11,
    SPORTS_AND_FITNESS = 12,
    TECHNOLOGY = 13,
    TOYS = 14,
}

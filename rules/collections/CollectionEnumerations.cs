namespace Vantor;

/// <summary>The types of collections. NONE is for collections that are disabled.
/// BIG_5 ("big five") is for collections of five very valuable items. The game's texts call these items great finds.</summary>
[SerializedByName(-1)]
public enum CollectionType
{
    NONE = -1,
    NORMAL = 0,
    BIG_5 = 1,
    SPECIAL = 2,
}

/// <summary>The levels of a collection's statue. Completing the collection raises the level.</summary>
[SerializedByName(-1)]
public enum StatuesLevel
{
    NONE = -1,
    BRONZE = 0,
    SILVER = 1,
    GOLD = 2,
    LENGTH = 3,
}

/// <summary>The names of the sub-tabs for collections. Settings and records contain them as text.</summary>
public enum CollectionSubType
{
    NONE = -1,
    SEASONAL = 0,
}

/// <summary>Whether the player edits a gallery or visits that of another player.</summary>
[SerializedByName]
public enum GalleryType
{
    None = 0,
    Edit = 1,
    Visit = 2,
}

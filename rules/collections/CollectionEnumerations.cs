namespace Vantor;

/// <summary>The kinds of collections; NONE marks one that is switched off.</summary>
[TravelsByName(-1)]
public enum CollectionType
{
    NONE = -1,
    NORMAL = 0,
    BIG_5 = 1,
    SPECIAL = 2,
}

/// <summary>The levels of a collection's statue, one for each completion.</summary>
[TravelsByName(-1)]
public enum StatuesLevel
{
    NONE = -1,
    BRONZE = 0,
    SILVER = 1,
    GOLD = 2,
    LENGTH = 3,
}

/// <summary>The known tabs within a collection's kind; the records carry them as texts.</summary>
public enum CollectionSubType
{
    NONE = -1,
    SEASONAL = 0,
}

/// <summary>Whose gallery is open.</summary>
[TravelsByName]
public enum GalleryType
{
    None = 0,
    Edit = 1,
    Visit = 2,
}

namespace Vantor;

/// <summary>The kinds of places whose look a skin can change. INTERN_GALLERY is a room inside the gallery.</summary>
[SerializedByName(-1)]
public enum SkinType
{
    NONE = -1,
    PLAYER_HOUSE = 0,
    GALLERY = 1,
    INTERN_GALLERY = 50,
    CITY = 70,
}

/// <summary>The part of a building, gallery room or city that a skin changes.</summary>
[SerializedByName(-1)]
public enum SkinSubType
{
    NONE = -1,
    MAIN_BUILDING = 0,
    BACKYARD = 1,
    GARAGE = 2,
    GARDEN = 3,
    PIER = 4,
    AIRPORT = 5,
    UPPER_BACKGROUND = 40,
    LOWER_BACKGROUND = 41,
    SHELVES = 42,
    TOTEMS = 43,
    CENTRAL_PLATFORM = 44,
    MAIN_CITY = 70,
}

namespace Vantor;

/// <summary>The kinds of pins on the world map.</summary>
public enum MapPinType
{
    NONE = -1,
    STORAGE = 0,
    COLLECTION = 1,
    BIG_FIVE = 2,
    ALL_COLLECTIONS = 3,
    ALL_BIG_FIVES = 4,
    BARN_FIND = 5,
    SPECIAL = 6,
    GUESS_THE_PRICE = 7,
    HIDDEN = 8,
    BID_OR_PASS = 9,
    DUTCH = 10,
    SNEAK_PEEK = 11,
    SEASON = 12,
    CATEGORY = 13,
    BIG_FIVE_COLLECTION = 14,
}

/// <summary>Whether a pin is hidden (DISABLED), visible but locked (BLOCKED), or playable (ENABLED).</summary>
[SerializedByName(-1)]
public enum PinGameplayState
{
    NONE = -1,
    DISABLED = 0,
    BLOCKED = 1,
    ENABLED = 2,
}

/// <summary>The visual effect around a playable pin.</summary>
[SerializedByName(0)]
public enum PinEffectStateType
{
    NONE = 0,
    FIRE = 1,
    HIGHLIGHT = 2,
}

/// <summary>Whether the countdown at a pin shows when its auctions start or when they end.</summary>
public enum PinTimerType
{
    NONE = -1,
    STARTS_IN = 0,
    ENDS_IN = 1,
}

/// <summary>The city in which a pin's auctions take place.</summary>
[SerializedByName(0)]
public enum CityLocation
{
    NONE = 0,
    SAN_DIEGO = 1,
    LOS_ANGELES = 2,
    LAS_VEGAS = 3,
    PHOENIX = 4,
    SALT_LAKE_CITY = 5,
    SANTA_FE = 6,
    ALBUQUERQUE = 7,
    DENVER = 8,
    DALLAS = 9,
    AUSTIN = 10,
    SAN_ANTONIO = 11,
    HOUSTON = 12,
    OKLAHOMA_CITY = 13,
    KANSAS_CITY = 14,
    ST_LOUIS = 15,
    MINNEAPOLIS = 16,
    MILWAUKEE = 17,
    CHICAGO = 18,
    MEMPHIS = 19,
    NASHVILLE = 20,
    DETROIT = 21,
    CLEVELAND = 22,
    BUFFALO = 23,
    PHILADELPHIA = 24,
    NEWARK = 25,
    NEW_YORK = 26,
    HARTFORD = 27,
    PROVIDENCE = 28,
    BOSTON = 29,
    PORTLAND = 30,
}

/// <summary>The kind of place in which a pin's auctions take place.</summary>
[SerializedByName(0)]
public enum CityPlace
{
    NONE = 0,
    SCRAPYARD = 1,
    JUNKYARD = 2,
    ALLEY = 3,
    LOT = 4,
    GAS_STATION = 5,
    FLEA_MARKET = 6,
    DEPOT = 7,
    GARAGE = 8,
    BARN = 9,
    HANGAR = 10,
    BACKLOT = 11,
    STORAGE = 12,
    WAREHOUSE = 13,
    FARMSTEAD = 14,
    FOUNDRY = 15,
    FACTORY = 16,
    BLUES_BAR_BASEMENT = 17,
    TRAIN_STATION = 18,
    GYM = 19,
    LOFT_AUCTION = 20,
    ANTIQUE_STORE = 21,
    BREWERY = 22,
    THEATER = 23,
    COURTHOUSE = 24,
    GALLERY = 25,
    HARBOR_HOUSE = 26,
    MANOR = 27,
    MUSEUM = 28,
    MANSION = 29,
    LUXURY_HOTEL = 30,
    VINTAGE_STORE = 31,
    HISTORY_OF_SPORTS = 32,
    HOLLYWOOD_VAULT = 33,
    MILITARY_DEPOT = 34,
    ANTIQUE_SHOP = 35,
    ARCHAEOLOGICAL_RELICS = 36,
    MUSIC_MUSEUM = 37,
    AREA_51 = 38,
    ART_MUSEUM = 39,
    HEIRLOOM_AUCTION = 40,
}

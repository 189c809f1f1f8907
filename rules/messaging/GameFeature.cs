namespace Vantor;

/// <summary>The features of the game. They are used for analytics, and to load the data that a feature needs.</summary>
[SerializedByName]
public enum GameFeature
{
    STORE = 0,
    HAUL = 1,
    LEVEL_UP = 2,
    PAWN_SHOP = 3,
    DISMANTLE = 4,
    REPAIR_SHOP = 5,
    FLEA_MARKET = 6,
    QA_TOOLS = 7,
    AUCTION = 8,
    CATALOG = 9,
    NETWORTH = 10,
    TASKS = 11,
    CLEANING = 12,
    ASSEMBLY = 13,
    COLLEGE = 14,
}

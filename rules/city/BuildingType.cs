namespace Vantor;

[SerializedByName(0)]
public enum BuildingType
{
    NONE = 0,
    DEPOSIT = 1,
    DISMANTLE = 2,
    PAWNSHOP = 3,
    MAINGALLERY = 4,
    GALLERY = 5,
    FLEAMARKET = 6,
    DECORATION = 7,
    GLOBALMARKET = 8,
    COLLEGE = 9,
    CLEANING = 10,
    LOCKSMITH = 11,
    REPAIRSHOP = 12,
    ASSEMBLE = 13,
    CASSINO = 14,
    AIRPORT = 15,
    HAULSHOP = 16,
    COLLECTION = 17,
    AUCTION = 18,
    STATUE = 19,
    PLAYER_HOUSE = 20,
    DUMPSTER = 21,
    STATUE_SQUARE = 22,
    RENT_HOUSE = 23,
}

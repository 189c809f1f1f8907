namespace Vantor;

/// <summary>The places at which a mission shows its badge.</summary>
public enum MissionNotificationLocation
{
    NONE = 0,
    PAWNSHOP = 1,
    COLLEGE = 2,
    COLLECTION = 3,
    HAULSHOP = 4,
    CATALOG = 5,
    BUILDING_MENU = 6,
    CLEANING = 7,
    REPAIR = 8,
    DISMANTLE = 9,
    ASSEMBLE_VEHICLE = 10,
    ASSEMBLE_AIRCRAFT = 11,
    ASSEMBLE_WATERCRAFT = 12,
    GALLERY = 13,
    PLAYER_HOUSE = 14,
    DEPOSIT = 15,
}

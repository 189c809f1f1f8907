namespace Vantor;

/// <summary>The properties of a building that its levels can improve.</summary>
[SerializedByName(0)]
public enum BenefitType
{
    NONE = 0,
    SLOTS = 1,
    TENTS = 2,
    TIME = 3,
    XP = 4,
    NW = 5,
    COLLECTOR = 6,
    MATERIALSLOTS = 7,
    DROPRATE = 8,
    ITEM_TAB_SLOTS = 9,
    FRAME_TAB_SLOTS = 10,
    AIRCRAFT_SLOTS = 11,
    WATERCRAFT_SLOTS = 12,
    SC_GENERATION = 13,
    SC_CAP = 14,
}

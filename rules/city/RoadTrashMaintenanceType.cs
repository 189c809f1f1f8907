namespace Vantor;

/// <summary>The kinds of trash that can lie on a road.</summary>
[SerializedByName(-1)]
public enum RoadTrashMaintenanceType
{
    NONE = -1,
    BIG_DUMPSTER = 0,
    BIN_CAN = 1,
    BIOHAZARD = 2,
    BOAT = 3,
    CAR = 4,
    CRACK = 5,
    CRACKED_PIPE = 6,
    CRACKED_VEGETATION = 7,
    DEBRIS = 8,
    MISC = 9,
    MONSTER_FOOTPRINT = 10,
    MUD_PUDDLE = 11,
    PUDDLE_BIG = 12,
    PUDDLE = 13,
}

namespace Vantor;

/// <summary>The state of a building or statue.</summary>
[TravelsByName]
public enum BuildingStatus
{
    NONE = 0,

    /// <summary>Must be repaired before it can be used.</summary>
    BROKEN = 1,
    BUILDING = 2,
    NORMAL = 3,
    MAINTENANCE = 4,
}

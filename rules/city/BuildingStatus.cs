namespace Vantor;

/// <summary>The state of a building or statue.</summary>
[SerializedByName]
public enum BuildingStatus
{
    NONE = 0,

    /// <summary>A ruin, which the player must repair before using it.</summary>
    BROKEN = 1,
    BUILDING = 2,
    NORMAL = 3,
    MAINTENANCE = 4,
}

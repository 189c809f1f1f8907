namespace Vantor;

/// <summary>Whether the people in a building have something to do.</summary>
[TravelsByName]
public enum BuildingActivity
{
    NONE = 0,
    IDLE = 1,
    WORKING = 2,
}

/// <summary>How far the scaffold around a rising building is.</summary>
public enum UpgradingAnimationStage
{
    OFF = 0,
    UPGRADING = 1,
    COMPLETED = 2,
    END = 3,
}

namespace Vantor;

/// <summary>Whether the workers in a building are busy or idle.</summary>
[SerializedByName]
public enum BuildingActivity
{
    NONE = 0,
    IDLE = 1,
    WORKING = 2,
}

/// <summary>The stages of the scaffold around a building that is being upgraded.</summary>
public enum UpgradingAnimationStage
{
    OFF = 0,
    UPGRADING = 1,
    COMPLETED = 2,
    END = 3,
}

namespace Vantor;

/// <summary>A group of initialisation systems that run at the same time.</summary>
public class InitializableSystemGroup(string groupName, params List<SystemAndStatusPair> systems)
{
    public bool hasStarted;
    public bool hasCompleted;
    public readonly List<SystemAndStatusPair> systems = systems;
    public readonly string groupName = groupName;

    /// <summary>The time when the systems of this group were started, in seconds since the start of the game.</summary>
    public float startTime;
    public float endTime;

    /// <summary>True if a system of this group asks the player something. The group may then take any time.</summary>
    public bool waitsForPlayer;

    public override string ToString() =>
        $"{nameof(hasStarted)}:{hasStarted}\n{nameof(hasCompleted)}:{hasCompleted}\ngroupName:{groupName}\n" +
        FormattableString.Invariant($"{nameof(startTime)}:{startTime}\n{nameof(endTime)}:{endTime}\n");
}

namespace Vantor;

/// <summary>Systems that run side by side.</summary>
public class InitializableSystemGroup(string groupName, params List<SystemAndStatusPair> systems)
{
    public bool hasStarted;
    public bool hasCompleted;
    public readonly List<SystemAndStatusPair> systems = systems;
    public readonly string groupName = groupName;

    /// <summary>In seconds since the game was started.</summary>
    public float startTime;
    public float endTime;

    /// <summary>The player is asked something, and may take his time.</summary>
    public bool asksPlayer;

    public override string ToString() =>
        $"{nameof(hasStarted)}:{hasStarted}\n{nameof(hasCompleted)}:{hasCompleted}\ngroupName:{groupName}\n" +
        FormattableString.Invariant($"{nameof(startTime)}:{startTime}\n{nameof(endTime)}:{endTime}\n");
}

namespace Vantor.Server;

/// <summary>A goal of a mission, a task or a daily task, and the player who has it.</summary>
/// <param name="Kind">A value of <see cref="MissionType"/>, <see cref="TaskType"/>, <see cref="DailyTaskType"/> or <see cref="BigTaskType"/>.</param>
/// <param name="Parameters">The values for "X" and "Y" in the name of the kind.</param>
public sealed record Goal(Enum Kind, IReadOnlyList<string> Parameters, Player Player, Settings Settings, DateTime Now)
{
    /// <summary>The first parameter; empty if there is none.</summary>
    public string TargetName => Parameters.Count > 0 ? Parameters[0] : "";

    /// <summary>Returns the enum value that <see cref="TargetName"/> names; null if the enum has no such value.</summary>
    public T? FindTarget<T>() where T : struct, Enum => Enum.TryParse<T>(TargetName, out var value) ? value : null;

    /// <summary>Returns whether a value counts towards the goal: the goal's first parameter is empty or names this value.</summary>
    public bool AcceptsValue<T>(T value) where T : struct, Enum => TargetName.Length == 0 || FindTarget<T>() is { } target && target.Equals(value);

    public bool AcceptsValue(string value) => TargetName.Length == 0 || TargetName == value;
}

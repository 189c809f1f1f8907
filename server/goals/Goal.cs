namespace Vantor.Server;

/// <summary>A goal of a mission, a task or a daily task, and the player who has it.</summary>
/// <param name="Kind">A value of <see cref="MissionType"/>, <see cref="TaskType"/>, <see cref="DailyTaskType"/> or <see cref="BigTaskType"/>.</param>
/// <param name="Parameters">The values for "X" and "Y" in the name of the kind.</param>
public sealed record Goal(Enum Kind, IReadOnlyList<string> Parameters, Player Player, Settings Settings, DateTime Now)
{
    /// <summary>The first parameter; empty if there is none.</summary>
    public string About => Parameters.Count > 0 ? Parameters[0] : "";

    /// <summary>Returns the first parameter as an enum value; null if it names none.</summary>
    public T? AboutA<T>() where T : struct, Enum => Enum.TryParse<T>(About, out var value) ? value : null;

    /// <summary>Returns whether the value counts for the goal: its first parameter is empty or names this value.</summary>
    public bool Takes<T>(T value) where T : struct, Enum => About.Length == 0 || AboutA<T>() is { } asked && asked.Equals(value);

    public bool Takes(string value) => About.Length == 0 || About == value;
}

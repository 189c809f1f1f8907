namespace Vantor.Server;

/// <summary>What a player is asked for.</summary>
/// <param name="Kind">A value of <see cref="MissionType"/>, <see cref="TaskType"/>, <see cref="DailyTaskType"/> or <see cref="BigTaskType"/>.</param>
/// <param name="Parameters">What the kind's "x" and "y" stand for.</param>
public sealed record Goal(Enum Kind, IReadOnlyList<string> Parameters, Player Player, Settings Settings, DateTime Now)
{
    /// <summary>The first parameter; empty without one.</summary>
    public string About => Parameters.Count > 0 ? Parameters[0] : "";

    /// <summary>The parameter as a value; none when it names no such thing.</summary>
    public T? AboutA<T>() where T : struct, Enum => Enum.TryParse<T>(About, out var value) ? value : null;

    /// <summary>Whether a goal without a parameter, or with this one, is meant.</summary>
    public bool Takes<T>(T value) where T : struct, Enum => About.Length == 0 || AboutA<T>() is { } asked && asked.Equals(value);

    public bool Takes(string value) => About.Length == 0 || About == value;
}

using System.Collections.Frozen;

namespace Oskel.Events;

/// <summary>The game's event classes by name.</summary>
public static class GameEvents
{
    /// <summary>By full name, such as "Vantor.Events.OnWalletUpdated". Fixed when the game is built.</summary>
    static readonly Lazy<FrozenDictionary<string, Type>> byName = new(static () => Kinds.Of<GameEvent>().ToFrozenDictionary(static type => type.FullName!));

    public static bool Exists(string name) => byName.Value.ContainsKey(name.Replace('/', '.'));

    /// <summary>Waits for the next event of a class; the parts of its name are joined by "." or "/".</summary>
    public static IEventWait WaitFor(string name) => byName.Value.TryGetValue(name.Replace('/', '.'), out var type)
        ? (IEventWait)Activator.CreateInstance(typeof(WaitForEvent<>).MakeGenericType(type))!
        : throw new ArgumentException($"There is no event \"{name}\"");
}

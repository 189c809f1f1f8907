using System.Collections.Frozen;

namespace Oskel.Events;

/// <summary>Finds the game's event classes by name.</summary>
public static class GameEventTypes
{
    /// <summary>The event classes by full name, such as "Vantor.Events.OnWalletUpdated".</summary>
    static readonly Lazy<FrozenDictionary<string, Type>> typesByName =
        new(static () => ImplementationFinder.FindImplementations<GameEvent>().ToFrozenDictionary(static type => type.FullName!));

    public static bool EventExists(string name) => typesByName.Value.ContainsKey(name.Replace('/', '.'));

    /// <summary>Waits for the next event of a class. Its full name is given, with "." or "/" between the parts.</summary>
    public static IEventWait WaitForNextEvent(string name) => typesByName.Value.TryGetValue(name.Replace('/', '.'), out var type)
        ? (IEventWait)Activator.CreateInstance(typeof(WaitForEvent<>).MakeGenericType(type))!
        : throw new ArgumentException($"There is no event \"{name}\"");
}

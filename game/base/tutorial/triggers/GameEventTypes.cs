using System.Collections.Frozen;

namespace Oskel.Events;

/// <summary>Finds the game's event classes by name.</summary>
public static class GameEventTypes
{
    /// <summary>The event classes by full name, such as "Vantor.Events.OnWalletUpdated".</summary>
    static readonly Lazy<FrozenDictionary<string, Type>> typesByName =
        new(static () => ImplementationFinder.FindImplementations<GameEvent>().ToFrozenDictionary(static type => type.FullName!));

    public static bool IsKnownEventType(string eventTypeName) => typesByName.Value.ContainsKey(eventTypeName.Replace('/', '.'));

    /// <summary>Returns an <see cref="IEventWait"/> for the next game event of a class. The full class name can have "." or "/" between its parts.</summary>
    public static IEventWait CreateEventWait(string eventTypeName) => typesByName.Value.TryGetValue(eventTypeName.Replace('/', '.'), out var type)
        ? (IEventWait)Activator.CreateInstance(typeof(WaitForEvent<>).MakeGenericType(type))!
        : throw new ArgumentException($"There is no event \"{eventTypeName}\"");
}

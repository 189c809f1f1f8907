using System.Collections.Frozen;

namespace Oskel.Events;

/// <summary>Finds the game's event classes by name.</summary>
public static class GameEventTypes
{
    /// <summary>The event classes by full name, such as "Vantor.Events.OnWalletUpdated".</summary>
    static readonly Lazy<FrozenDictionary<string, Type>> typesByName =
        new(static () => ImplementationFinder.FindImplementations<GameEvent>().ToFrozenDictionary(static type => type.FullName!));

    public static bool IsKnownEventType(string eventTypeName) => FindEventType(eventTypeName) is not null;

    /// <summary>Creates an object that waits for the next game event of a class.</summary>
    /// <param name="eventTypeName">The full name of the class, with "." or "/" between its parts.</param>
    public static IEventWait CreateEventWait(string eventTypeName)
    {
        var type = FindEventType(eventTypeName) ?? throw new ArgumentException($"There is no event \"{eventTypeName}\"");
        var waitType = typeof(WaitForEvent<>).MakeGenericType(type);
        return (IEventWait)Activator.CreateInstance(waitType)!;
    }

    static Type? FindEventType(string eventTypeName) => typesByName.Value.GetValueOrDefault(eventTypeName.Replace('/', '.'));
}

namespace Oskel.Events;

/// <summary>Provides <see cref="Send"/>, which all client code can call without a class name.</summary>
public static class Sender
{
    public static void Send(GameEvent gameEvent) => EventManager.Instance.DispatchEvent(gameEvent);
}

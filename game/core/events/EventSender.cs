namespace Oskel.Events;

/// <summary>Sends events. All client code can call <see cref="Send"/> without the name of this class.</summary>
public static class EventSender
{
    public static void Send(GameEvent gameEvent) => EventManager.Instance.DispatchEvent(gameEvent);
}

namespace Oskel.Events;

/// <summary>The short word for sending an event; the whole client knows it without naming this class.</summary>
public static class Sender
{
    public static void Send(GameEvent gameEvent) => EventManager.Instance.DispatchEvent(gameEvent);
}

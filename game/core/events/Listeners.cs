namespace Oskel.Events;

/// <summary>Registers event listeners for one owner, and removes them together.</summary>
public sealed class Listeners
{
    readonly List<Action<EventManager>> removals = [];

    public Listeners Add<T>(EventManager.EventDelegate<T> listener) where T : GameEvent
    {
        EventManager.Instance.AddListener(listener);
        removals.Add(eventManager => eventManager.RemoveListener(listener));
        return this;
    }

    /// <summary>Removes all listeners. Does nothing if the event manager no longer exists.</summary>
    public void RemoveAll()
    {
        if (EventManager.InstanceOrNull is { } eventManager)
            foreach (var remove in removals)
                remove(eventManager);
        removals.Clear();
    }
}

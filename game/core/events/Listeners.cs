namespace Oskel.Events;

/// <summary>The bus listeners of one owner, who gives them back together.</summary>
public sealed class Listeners
{
    readonly List<Action<EventManager>> removals = [];

    public Listeners Add<T>(EventManager.EventDelegate<T> listener) where T : GameEvent
    {
        EventManager.Instance.AddListener(listener);
        removals.Add(bus => bus.RemoveListener(listener));
        return this;
    }

    /// <summary>Does nothing more once the bus has ended.</summary>
    public void RemoveAll()
    {
        if (EventManager.InstanceOrNone is { } bus)
            foreach (var remove in removals)
                remove(bus);
        removals.Clear();
    }
}

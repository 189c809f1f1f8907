using System.Runtime.CompilerServices;

namespace Oskel.Events;

/// <summary>The one channel through which the game's parts command and notify each other. Listeners hear exactly the
/// event class they registered for, in the order in which they came.</summary>
public sealed class EventManager : Singleton<EventManager>
{
    public delegate void EventDelegate<in T>(T gameEvent) where T : GameEvent;

    /// <summary>Limits what one frame takes from the queue to <see cref="QueueProcessTime"/>.</summary>
    public bool LimitQueueProcesing;

    /// <summary>Seconds of frame time that one drain may count.</summary>
    public float QueueProcessTime;

    readonly Queue<GameEvent> m_eventQueue = new();
    readonly List<GameEvent> m_waitingListenersList = [];
    // by the handle of the event's class: a number is found faster than a Type
    readonly Dictionary<nint, Chain> delegates = [];
    readonly Dictionary<Delegate, Listener> delegateLookup = [];
    bool hasQuit;

    /// <summary>What stands for one registration; called without knowing the event's class.</summary>
    abstract class Listener
    {
        public required Delegate Key { get; init; }
        public required bool IsOnce { get; init; }

        /// <summary>It has had its one event, and goes when that event has been sent to all.</summary>
        public bool IsSpent { get; protected set; }

        public abstract void Call(GameEvent gameEvent);
    }

    sealed class Listener<T>(EventDelegate<T> listener) : Listener where T : GameEvent
    {
        // the chain was found by the exact class of the event
        public override void Call(GameEvent gameEvent)
        {
            IsSpent = IsOnce;
            listener(Unsafe.As<T>(gameEvent));
        }
    }

    /// <summary>The listeners of one class. It is replaced and never edited, so that a dispatch under way keeps its own.</summary>
    sealed record Chain(Listener[] Listeners)
    {
        public bool HasOnce { get; } = Array.Exists(Listeners, static listener => listener.IsOnce);
    }

    static nint KeyOf(Type type) => type.TypeHandle.Value;

    protected override int StepOrder => -1000;

    /// <summary>How many registrations stand: what a reset must bring back to where it was.</summary>
    public int ListenerCount => delegateLookup.Count;

    /// <summary>Registers a listener behind those that stand; one that is registered already stays as it is.</summary>
    public void AddListener<T>(EventDelegate<T> listener) where T : GameEvent => AddDelegate(listener, isOnce: false);

    /// <summary>Registers a listener for the next event alone.</summary>
    public void AddListenerOnce<T>(EventDelegate<T> listener) where T : GameEvent => AddDelegate(listener, isOnce: true);

    void AddDelegate<T>(EventDelegate<T> listener, bool isOnce) where T : GameEvent
    {
        if (delegateLookup.TryGetValue(listener, out var standing))
        {
            if (!standing.IsSpent)
                return;
            // a one-shot listener that asks for the next event while it hears this one
            RemoveListener(listener);
        }
        var wrapper = new Listener<T>(listener) { Key = listener, IsOnce = isOnce };
        delegateLookup[listener] = wrapper;
        var type = KeyOf(typeof(T));
        delegates[type] = new Chain([.. delegates.GetValueOrDefault(type)?.Listeners ?? [], wrapper]);
    }

    public bool HasListener<T>(EventDelegate<T> listener) where T : GameEvent => delegateLookup.ContainsKey(listener);

    /// <summary>Whether somebody waits for the next event of a class, and for that one alone.</summary>
    public bool IsAwaited<T>() where T : GameEvent => delegates.GetValueOrDefault(KeyOf(typeof(T)))?.HasOnce == true;

    public void RemoveListener<T>(EventDelegate<T> listener) where T : GameEvent
    {
        if (delegateLookup.Remove(listener, out var wrapper))
            Shorten(typeof(T), wrapper);
    }

    void Shorten(Type type, Listener wrapper)
    {
        if (!delegates.TryGetValue(KeyOf(type), out var chain))
            return;
        var rest = Array.FindAll(chain.Listeners, other => other != wrapper);
        if (rest.Length == 0)
            delegates.Remove(KeyOf(type));
        else
            delegates[KeyOf(type)] = new Chain(rest);
    }

    /// <summary>Forgets every listener.</summary>
    public void RemoveAll()
    {
        delegates.Clear();
        delegateLookup.Clear();
    }

    /// <summary>Forgets all events that wait; listeners stay.</summary>
    public void ClearAllQueues()
    {
        m_eventQueue.Clear();
        m_waitingListenersList.Clear();
    }

    /// <summary>Calls the listeners of the event's class now.</summary>
    public void DispatchEvent(GameEvent gameEvent)
    {
        var type = gameEvent.GetType();
        if (!delegates.TryGetValue(KeyOf(type), out var chain))
        {
            if (!hasQuit)
                Log.Warning($"Event: {type.FullName} has no listeners");
            return;
        }
        foreach (var listener in chain.Listeners)
            listener.Call(gameEvent);
        if (chain.HasOnce)
            RemoveCalledOnce(type, chain);
    }

    /// <summary>Only what was called goes: a one-shot listener that came meanwhile waits for the next event.</summary>
    void RemoveCalledOnce(Type type, Chain called)
    {
        foreach (var listener in called.Listeners)
            if (listener.IsOnce && delegateLookup.GetValueOrDefault(listener.Key) == listener)
            {
                delegateLookup.Remove(listener.Key);
                Shorten(type, listener);
            }
    }

    /// <summary>Sends an event with the next frame; false when nobody listens for it now.</summary>
    public bool QueueEvent(GameEvent gameEvent)
    {
        if (!delegates.ContainsKey(KeyOf(gameEvent.GetType())))
        {
            Log.Warning($"EventManager: QueueEvent failed due to no listeners for event: {gameEvent.GetType().FullName}");
            return false;
        }
        m_eventQueue.Enqueue(gameEvent);
        return true;
    }

    /// <summary>Sends an event now or, while nobody listens for it, as soon as somebody does.</summary>
    public void QueueEventUntilThereIsListener(GameEvent gameEvent)
    {
        if (delegates.ContainsKey(KeyOf(gameEvent.GetType())))
            DispatchEvent(gameEvent);
        else
            m_waitingListenersList.Add(gameEvent);
    }

    protected override void OnStep()
    {
        CheckWaitingQueue();
        RunQueue();
    }

    void CheckWaitingQueue()
    {
        for (var index = 0; index < m_waitingListenersList.Count; index++)
        {
            var parked = m_waitingListenersList[index];
            if (!delegates.ContainsKey(KeyOf(parked.GetType())))
                continue;
            m_eventQueue.Enqueue(parked);
            m_waitingListenersList.RemoveAt(index--);
        }
    }

    void RunQueue()
    {
        for (var spent = 0f; m_eventQueue.Count > 0 && (!LimitQueueProcesing || spent <= QueueProcessTime);)
        {
            DispatchEvent(m_eventQueue.Dequeue());
            if (LimitQueueProcesing)
                spent += World.Time.Delta;
        }
    }

    protected override void OnQuit()
    {
        hasQuit = true;
        DispatchEvent(new OnGameEnds());
        RemoveAll();
        ClearAllQueues();
    }
}

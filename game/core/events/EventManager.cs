using System.Runtime.CompilerServices;

namespace Oskel.Events;

/// <summary>Sends events between the parts of the game. Listeners receive only the exact event class that they registered for, and are called in the order of
/// their registration.</summary>
public sealed class EventManager : Singleton<EventManager>
{
    public delegate void EventDelegate<in T>(T gameEvent) where T : GameEvent;

    /// <summary>True if the time for sending queued events is limited in each frame. <see cref="QueueProcessTime"/> is the limit.</summary>
    public bool LimitQueueProcesing;

    /// <summary>The time limit for sending queued events in one frame, in seconds.
    /// The time isn't measured: each event counts as if it took a whole frame.</summary>
    public float QueueProcessTime;

    readonly Queue<GameEvent> m_eventQueue = new();
    readonly List<GameEvent> m_waitingListenersList = [];
    // the keys are type handles instead of Type objects, because numbers are faster to look up
    readonly Dictionary<nint, GameEventListenerList> delegates = [];
    readonly Dictionary<Delegate, GameEventListener> listenersByDelegate = [];
    bool hasQuit;

    static nint GetTypeKey(Type type) => type.TypeHandle.Value;

    protected override int StepOrder => -1000;

    /// <summary>Number of registered listeners. If it grows with each restart of the game, some aren't removed.</summary>
    public int ListenerCount => listenersByDelegate.Count;

    /// <summary>Registers a listener. If it is registered already, nothing changes.</summary>
    public void AddListener<T>(EventDelegate<T> listener) where T : GameEvent => AddDelegate(listener, isOneTime: false);

    /// <summary>Registers a listener that is removed after its first event.</summary>
    public void AddListenerOnce<T>(EventDelegate<T> listener) where T : GameEvent => AddDelegate(listener, isOneTime: true);

    void AddDelegate<T>(EventDelegate<T> listener, bool isOneTime) where T : GameEvent
    {
        if (listenersByDelegate.TryGetValue(listener, out var existing))
        {
            if (!existing.HasBeenCalled)
                return;
            // removes the used registration of a one-time listener before the listener is registered again
            RemoveListener(listener);
        }

        var wrapper = new GameEventListener<T>(listener) { Callback = listener, IsOneTime = isOneTime };
        listenersByDelegate[listener] = wrapper;
        var type = GetTypeKey(typeof(T));
        delegates[type] = new GameEventListenerList([.. delegates.GetValueOrDefault(type)?.Listeners ?? [], wrapper]);
    }

    public bool HasListener<T>(EventDelegate<T> listener) where T : GameEvent => listenersByDelegate.ContainsKey(listener);

    /// <summary>Checks whether a one-time listener is waiting for an event of this class.</summary>
    public bool HasOneTimeListener<T>() where T : GameEvent => delegates.GetValueOrDefault(GetTypeKey(typeof(T)))?.HasOneTimeListener == true;

    public void RemoveListener<T>(EventDelegate<T> listener) where T : GameEvent
    {
        if (listenersByDelegate.Remove(listener, out var wrapper))
            RemoveFromList(typeof(T), wrapper);
    }

    void RemoveFromList(Type type, GameEventListener wrapper)
    {
        if (!delegates.TryGetValue(GetTypeKey(type), out var listenerList))
            return;

        var remaining = Array.FindAll(listenerList.Listeners, other => other != wrapper);
        if (remaining.Length == 0)
            delegates.Remove(GetTypeKey(type));
        else
            delegates[GetTypeKey(type)] = new GameEventListenerList(remaining);
    }

    /// <summary>Removes all listeners.</summary>
    public void RemoveAll()
    {
        delegates.Clear();
        listenersByDelegate.Clear();
    }

    /// <summary>Drops all waiting events. Listeners stay registered.</summary>
    public void ClearAllQueues()
    {
        m_eventQueue.Clear();
        m_waitingListenersList.Clear();
    }

    /// <summary>Calls all listeners of the event's class immediately.</summary>
    public void DispatchEvent(GameEvent gameEvent)
    {
        var type = gameEvent.GetType();
        if (!delegates.TryGetValue(GetTypeKey(type), out var listenerList))
        {
            if (!hasQuit)
                Log.Warning($"Event: {type.FullName} has no listeners", showsOnConsole: false);
            return;
        }

        foreach (var listener in listenerList.Listeners)
            listener.HandleEvent(gameEvent);
        if (listenerList.HasOneTimeListener)
            RemoveCalledOneTimeListeners(type, listenerList);
    }

    /// <summary>Removes the one-time listeners that have been called. Those that were registered during the calls stay.</summary>
    void RemoveCalledOneTimeListeners(Type type, GameEventListenerList called)
    {
        foreach (var listener in called.Listeners)
            if (listener.IsOneTime && listenersByDelegate.GetValueOrDefault(listener.Callback) == listener)
            {
                listenersByDelegate.Remove(listener.Callback);
                RemoveFromList(type, listener);
            }
    }

    /// <summary>Sends an event in the next frame. Returns false, and drops the event, if it has no listeners now.</summary>
    public bool QueueEvent(GameEvent gameEvent)
    {
        if (!delegates.ContainsKey(GetTypeKey(gameEvent.GetType())))
        {
            Log.Warning($"EventManager: QueueEvent failed due to no listeners for event: {gameEvent.GetType().FullName}", showsOnConsole: false);
            return false;
        }

        m_eventQueue.Enqueue(gameEvent);
        return true;
    }

    /// <summary>Sends an event immediately, or as soon as it has a listener.</summary>
    public void QueueEventUntilThereIsListener(GameEvent gameEvent)
    {
        if (delegates.ContainsKey(GetTypeKey(gameEvent.GetType())))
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
            var waitingEvent = m_waitingListenersList[index];
            if (!delegates.ContainsKey(GetTypeKey(waitingEvent.GetType())))
                continue;
            m_eventQueue.Enqueue(waitingEvent);
            m_waitingListenersList.RemoveAt(index--);
        }
    }

    void RunQueue()
    {
        for (var spent = 0f; m_eventQueue.Count > 0 && (!LimitQueueProcesing || spent <= QueueProcessTime);)
        {
            DispatchEvent(m_eventQueue.Dequeue());
            if (LimitQueueProcesing)
                spent += World.Time.DeltaSeconds;
        }
    }

    protected override void OnQuit()
    {
        hasQuit = true;
        DispatchEvent(new OnGameEnd());
        RemoveAll();
        ClearAllQueues();
    }

    /// <summary>Base class that allows listeners for different event classes to be stored in the same collection.</summary>
    abstract class GameEventListener
    {
        public required Delegate Callback { get; init; }
        public required bool IsOneTime { get; init; }

        /// <summary>True once a one-time listener has received its event. It is removed after all other listeners have received the event too.</summary>
        public bool HasBeenCalled { get; protected set; }

        public abstract void HandleEvent(GameEvent gameEvent);
    }

    sealed class GameEventListener<T>(EventDelegate<T> listener) : GameEventListener where T : GameEvent
    {
        public override void HandleEvent(GameEvent gameEvent)
        {
            HasBeenCalled = IsOneTime;
            // this cast needs no check, because a listener that is registered for T is only called with events of class T
            listener(Unsafe.As<T>(gameEvent));
        }
    }

    /// <summary>The listeners of one event class.
    /// When a listener is added or removed, a new list is created, because an event that is being sent still uses the old one.</summary>
    sealed record GameEventListenerList(GameEventListener[] Listeners)
    {
        public bool HasOneTimeListener { get; } = Array.Exists(Listeners, static listener => listener.IsOneTime);
    }
}

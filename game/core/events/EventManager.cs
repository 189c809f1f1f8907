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

    /// <summary>Events that are sent in the next frame.</summary>
    readonly Queue<GameEvent> m_eventQueue = new();

    /// <summary>Events that are sent as soon as they have a listener.</summary>
    readonly List<GameEvent> m_waitingListenersList = [];

    /// <summary>The listeners of each event class. Classes without a listener aren't listed.</summary>
    readonly Dictionary<nint, RegistrationList> delegates = [];

    readonly Dictionary<Delegate, Registration> registrationsByListener = [];
    bool hasQuit;

    /// <summary>Returns the key of an event class in <see cref="delegates"/>: its type handle, because a number is faster to look up than a Type.</summary>
    static nint GetTypeKey(Type eventClass) => eventClass.TypeHandle.Value;

    /// <summary>Returns the listeners of an event class. Null if it has none. Runs for each event, so it avoids the slower GetValueOrDefault.</summary>
    RegistrationList? FindListeners(Type eventClass) => delegates.TryGetValue(GetTypeKey(eventClass), out var listeners) ? listeners : null;

    /// <summary>Checks whether an event of this class has a listener.</summary>
    bool HasListenerFor(GameEvent gameEvent) => FindListeners(gameEvent.GetType()) is not null;

    protected override int StepOrder => -1000;

    /// <summary>Number of registered listeners. If it grows with each restart of the game, some aren't removed.</summary>
    public int ListenerCount => registrationsByListener.Count;

    /// <summary>Registers a listener. If it is registered already, nothing changes.</summary>
    public void AddListener<T>(EventDelegate<T> listener) where T : GameEvent => AddDelegate(listener, isOneTime: false);

    /// <summary>Registers a listener that is removed after its first event.</summary>
    public void AddListenerOnce<T>(EventDelegate<T> listener) where T : GameEvent => AddDelegate(listener, isOneTime: true);

    /// <summary>Registers a listener, unless it is registered already.</summary>
    void AddDelegate<T>(EventDelegate<T> listener, bool isOneTime) where T : GameEvent
    {
        var isRegistered = registrationsByListener.TryGetValue(listener, out var existing) && !existing.IsExpired;
        if (isRegistered)
            return;

        // a one-time listener may register itself again while it is called; its expired registration is replaced
        RemoveListener(listener);

        var registration = new Registration<T>(listener) { Listener = listener, IsOneTime = isOneTime };
        registrationsByListener[listener] = registration;

        var earlierRegistrations = FindListeners(typeof(T))?.Registrations ?? [];
        delegates[GetTypeKey(typeof(T))] = new RegistrationList([.. earlierRegistrations, registration]);
    }

    public bool HasListener<T>(EventDelegate<T> listener) where T : GameEvent => registrationsByListener.ContainsKey(listener);

    /// <summary>Checks whether a one-time listener is waiting for an event of this class.</summary>
    public bool HasOneTimeListener<T>() where T : GameEvent => FindListeners(typeof(T))?.HasOneTimeListener == true;

    public void RemoveListener<T>(EventDelegate<T> listener) where T : GameEvent
    {
        if (registrationsByListener.Remove(listener, out var registration))
            RemoveFromList(typeof(T), registration);
    }

    /// <summary>Removes a registration from the list of its event class, so that the listener receives no more events.</summary>
    void RemoveFromList(Type eventClass, Registration registration)
    {
        var listeners = FindListeners(eventClass);
        if (listeners is null)
            return;

        var remaining = Array.FindAll(listeners.Registrations, other => other != registration);
        if (remaining.Length > 0)
            delegates[GetTypeKey(eventClass)] = new RegistrationList(remaining);
        else
            delegates.Remove(GetTypeKey(eventClass));
    }

    /// <summary>Removes all listeners.</summary>
    public void RemoveAll()
    {
        delegates.Clear();
        registrationsByListener.Clear();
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
        var eventClass = gameEvent.GetType();
        var listeners = FindListeners(eventClass);
        if (listeners is null)
        {
            // a game that has quit has no listeners any more, which needs no warning
            if (!hasQuit)
                Log.Warning($"Event: {eventClass.FullName} has no listeners", showsOnConsole: false);
            return;
        }

        foreach (var registration in listeners.Registrations)
            registration.HandleEvent(gameEvent);
        if (listeners.HasOneTimeListener)
            RemoveCalledOneTimeListeners(eventClass, listeners);
    }

    /// <summary>Removes the one-time listeners that have been called. Those that have registered themselves again during the call stay.</summary>
    void RemoveCalledOneTimeListeners(Type eventClass, RegistrationList called)
    {
        foreach (var registration in called.Registrations)
        {
            if (!registration.IsOneTime)
                continue;

            // when it was called, the listener may have removed this registration or replaced it by a new one
            var isStillRegistered = registrationsByListener.GetValueOrDefault(registration.Listener) == registration;
            if (!isStillRegistered)
                continue;

            registrationsByListener.Remove(registration.Listener);
            RemoveFromList(eventClass, registration);
        }
    }

    /// <summary>Sends an event in the next frame. Returns false, and drops the event, if it has no listeners now.</summary>
    public bool QueueEvent(GameEvent gameEvent)
    {
        if (!HasListenerFor(gameEvent))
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
        if (HasListenerFor(gameEvent))
            DispatchEvent(gameEvent);
        else
            m_waitingListenersList.Add(gameEvent);
    }

    protected override void OnStep()
    {
        CheckWaitingQueue();
        RunQueue();
    }

    /// <summary>Adds the events that were waiting for a listener, and have one now, to the queue.</summary>
    void CheckWaitingQueue()
    {
        var index = 0;
        while (index < m_waitingListenersList.Count)
        {
            var waitingEvent = m_waitingListenersList[index];
            if (HasListenerFor(waitingEvent))
            {
                m_eventQueue.Enqueue(waitingEvent);
                m_waitingListenersList.RemoveAt(index);
            }
            else
                index++;
        }
    }

    /// <summary>Sends the queued events. Those that exceed the time limit stay in the queue until the next frame.</summary>
    void RunQueue()
    {
        var assumedSeconds = 0f;
        while (m_eventQueue.Count > 0)
        {
            var isTimeUp = LimitQueueProcesing && assumedSeconds > QueueProcessTime;
            if (isTimeUp)
                return;

            DispatchEvent(m_eventQueue.Dequeue());

            // each event counts as if it took a whole frame
            assumedSeconds += World.Time.DeltaSeconds;
        }
    }

    protected override void OnQuit()
    {
        hasQuit = true;
        DispatchEvent(new OnGameEnd());
        RemoveAll();
        ClearAllQueues();
    }

    /// <summary>A registered listener. This base class allows listeners for different event classes to be stored in the same collection.</summary>
    abstract class Registration
    {
        public required Delegate Listener { get; init; }

        /// <summary>True if the listener is removed after its first event.</summary>
        public required bool IsOneTime { get; init; }

        /// <summary>True once a one-time listener has received its event. It is removed after all other listeners have received the event too.</summary>
        public bool IsExpired { get; protected set; }

        public abstract void HandleEvent(GameEvent gameEvent);
    }

    sealed class Registration<T>(EventDelegate<T> listener) : Registration where T : GameEvent
    {
        public override void HandleEvent(GameEvent gameEvent)
        {
            // a one-time listener expires before it is called, so that it can register itself again
            IsExpired = IsOneTime;
            // this cast needs no check, because a listener that is registered for T is only called with events of class T
            listener(Unsafe.As<T>(gameEvent));
        }
    }

    /// <summary>The listeners of one event class, in the order in which they are called.
    /// When a listener is added or removed, a new list is created, because an event that is being sent still uses the old one.</summary>
    sealed record RegistrationList(Registration[] Registrations)
    {
        public bool HasOneTimeListener { get; } = Array.Exists(Registrations, static registration => registration.IsOneTime);
    }
}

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

    /// <summary>Checks whether an event of this class has a listener.</summary>
    bool HasListenerFor(GameEvent gameEvent) => delegates.ContainsKey(GetTypeKey(gameEvent.GetType()));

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
        if (registrationsByListener.TryGetValue(listener, out var existing))
        {
            if (!existing.IsExpired)
                return;

            // this is a one-time listener that registers itself again while it is called
            RemoveListener(listener);
        }

        var registration = new Registration<T>(listener) { Listener = listener, IsOneTime = isOneTime };
        registrationsByListener[listener] = registration;

        var typeKey = GetTypeKey(typeof(T));
        var earlierRegistrations = delegates.GetValueOrDefault(typeKey)?.Registrations ?? [];
        delegates[typeKey] = new RegistrationList([.. earlierRegistrations, registration]);
    }

    public bool HasListener<T>(EventDelegate<T> listener) where T : GameEvent => registrationsByListener.ContainsKey(listener);

    /// <summary>Checks whether a one-time listener is waiting for an event of this class.</summary>
    public bool HasOneTimeListener<T>() where T : GameEvent => delegates.GetValueOrDefault(GetTypeKey(typeof(T)))?.HasOneTimeListener == true;

    public void RemoveListener<T>(EventDelegate<T> listener) where T : GameEvent
    {
        if (registrationsByListener.Remove(listener, out var registration))
            RemoveFromList(typeof(T), registration);
    }

    /// <summary>Removes a registration from the list of its event class, so that the listener receives no more events.</summary>
    void RemoveFromList(Type eventClass, Registration registration)
    {
        var typeKey = GetTypeKey(eventClass);
        if (!delegates.TryGetValue(typeKey, out var registrationList))
            return;

        var remaining = Array.FindAll(registrationList.Registrations, other => other != registration);
        if (remaining.Length > 0)
            delegates[typeKey] = new RegistrationList(remaining);
        else
            delegates.Remove(typeKey);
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
        if (!delegates.TryGetValue(GetTypeKey(eventClass), out var registrationList))
        {
            // when the game quits, all listeners are removed, so this needs no warning
            if (!hasQuit)
                Log.Warning($"Event: {eventClass.FullName} has no listeners", showsOnConsole: false);
            return;
        }

        foreach (var registration in registrationList.Registrations)
            registration.HandleEvent(gameEvent);
        if (registrationList.HasOneTimeListener)
            RemoveCalledOneTimeListeners(eventClass, registrationList);
    }

    /// <summary>Removes the one-time listeners that have been called. Those that have registered themselves again during the call stay.</summary>
    void RemoveCalledOneTimeListeners(Type eventClass, RegistrationList called)
    {
        foreach (var registration in called.Registrations)
        {
            if (!registration.IsOneTime)
                continue;

            // the listener may have removed itself or registered itself again when it was called
            var isStillRegistered = registrationsByListener.GetValueOrDefault(registration.Listener) == registration;
            if (isStillRegistered)
            {
                // the loop isn't affected, because RemoveFromList creates a new list
                registrationsByListener.Remove(registration.Listener);
                RemoveFromList(eventClass, registration);
            }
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
        var spentSeconds = 0f;
        while (m_eventQueue.Count > 0)
        {
            if (LimitQueueProcesing && spentSeconds > QueueProcessTime)
                return;

            // the time isn't measured: each event counts as if it took a whole frame
            DispatchEvent(m_eventQueue.Dequeue());
            spentSeconds += World.Time.DeltaSeconds;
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

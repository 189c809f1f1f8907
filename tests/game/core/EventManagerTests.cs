namespace Tests.Game.Core;

public sealed class EventManagerTests : WorldTest
{
    /// <summary>Which listener was called, and with which event, in the order of the calls.</summary>
    readonly List<string> handledEvents = [];

    readonly List<string> warnings = [];

    static EventManager Events => EventManager.Instance;

    public EventManagerTests() => Log.MessageWritten += RecordWarning;

    public override void Dispose()
    {
        Log.MessageWritten -= RecordWarning;
        base.Dispose();
    }

    void RecordWarning(LogLevel level, string text, Exception? failure) => warnings.Add(text);

    /// <summary>A listener that records the call and the event's visitor, for example as "first Ada".</summary>
    void HandleFirst(RingEvent rang) => handledEvents.Add("first " + rang.Visitor);

    /// <summary>A second listener, which records "second Ada".</summary>
    void HandleSecond(RingEvent rang) => handledEvents.Add("second " + rang.Visitor);

    [Fact]
    public void Listeners_receive_only_their_exact_event_class_once_and_in_order()
    {
        Events.AddListener<RingEvent>(HandleFirst);
        Events.AddListener<RingEvent>(HandleSecond);

        // registering a listener a second time must change nothing
        Events.AddListener<RingEvent>(HandleFirst);

        // RingEvent is derived from BaseEvent, but a listener for BaseEvent must not receive it
        Events.AddListener<BaseEvent>(_ => handledEvents.Add("base"));
        Events.DispatchEvent(new RingEvent("Ada"));
        Assert.Equal(["first Ada", "second Ada"], handledEvents);

        // a removed listener must receive no more events
        Events.RemoveListener<RingEvent>(HandleFirst);
        Events.DispatchEvent(new RingEvent("Bo"));
        Assert.Equal(["first Ada", "second Ada", "second Bo"], handledEvents);
    }

    [Fact]
    public void Listener_changes_during_a_dispatch_apply_to_the_next_event()
    {
        Events.AddListener<RingEvent>(ReplaceFirstWithSecond);
        Events.AddListener<RingEvent>(HandleFirst);
        Events.DispatchEvent(new RingEvent("1"));
        Events.DispatchEvent(new RingEvent("2"));
        Assert.Equal(["first 1", "second 2"], handledEvents);

        void ReplaceFirstWithSecond(RingEvent _)
        {
            Events.RemoveListener<RingEvent>(HandleFirst);
            Events.AddListener<RingEvent>(HandleSecond);
        }
    }

    [Fact]
    public void One_time_listener_receives_one_event_even_if_added_during_a_dispatch()
    {
        // HandleFirst waits for event 1; HandleSecond is added while event 1 is dispatched, so it waits for event 2
        Events.AddListenerOnce<RingEvent>(HandleFirst);
        Events.AddListenerOnce<RingEvent>(AddSecond);
        Events.DispatchEvent(new RingEvent("1"));
        Events.DispatchEvent(new RingEvent("2"));
        Assert.Equal(["first 1", "second 2"], handledEvents);

        // both must stay removed when another listener is added
        Events.AddListener<KnockEvent>(_ => { });
        Assert.False(Events.HasListener<RingEvent>(HandleFirst));
        Assert.False(Events.HasListener<RingEvent>(HandleSecond));

        void AddSecond(RingEvent _) => Events.AddListenerOnce<RingEvent>(HandleSecond);
    }

    [Fact]
    public void One_time_listener_can_register_itself_again_during_a_dispatch()
    {
        // the listener must receive only three of the five events
        const int WantedEvents = 3;
        var receivedEvents = 0;
        Events.AddListenerOnce<RingEvent>(ReceiveWantedEvents);
        for (var sentEvents = 0; sentEvents < 5; sentEvents++)
            Events.DispatchEvent(new RingEvent());

        Assert.Equal(WantedEvents, receivedEvents);
        Assert.False(Events.HasListener<RingEvent>(ReceiveWantedEvents));

        void ReceiveWantedEvents(RingEvent _)
        {
            receivedEvents++;
            if (receivedEvents < WantedEvents)
                Events.AddListenerOnce<RingEvent>(ReceiveWantedEvents);
        }
    }

    [Fact]
    public void Event_without_listeners_logs_a_warning_or_waits_for_a_listener()
    {
        // these two methods must drop the event, and log a warning
        Events.DispatchEvent(new RingEvent("lost"));
        Assert.False(Events.QueueEvent(new RingEvent("lost too")));
        Assert.Equal(["Event: Tests.Game.Core.EventManagerTests+RingEvent has no listeners",
            "EventManager: QueueEvent failed due to no listeners for event: Tests.Game.Core.EventManagerTests+RingEvent"], warnings);

        // this method must keep both events until they have listeners
        Events.QueueEventUntilThereIsListener(new RingEvent("waiting"));
        Events.QueueEventUntilThereIsListener(new KnockEvent());
        StepWorld();
        Events.AddListener<KnockEvent>(_ => handledEvents.Add("knocked"));
        Events.AddListener<RingEvent>(ring => handledEvents.Add(ring.Visitor));
        Assert.Empty(handledEvents);

        // the next frame must send them in their own order, not in that of their listeners
        StepWorld();
        Assert.Equal(["waiting", "knocked"], handledEvents);

        // an event that has a listener already must not wait
        Events.QueueEventUntilThereIsListener(new RingEvent("at once"));
        Assert.Equal("at once", handledEvents[^1]);
    }

    [Fact]
    public void Time_limit_spreads_queued_events_over_several_frames()
    {
        // the event manager doesn't measure the time of an event, but counts a whole frame for each; so the third one exceeds the limit
        const float MaxFrames = 2.5f;
        Events.LimitQueueProcesing = true;
        Events.QueueProcessTime = MaxFrames * GameTime.StepSeconds;
        Events.AddListener<RingEvent>(HandleFirst);
        StepWorld();

        for (var count = 0; count < 5; count++)
            Events.QueueEvent(new RingEvent());
        StepWorld();
        Assert.Equal(3, handledEvents.Count);

        // the next frame must send the other two
        StepWorld();
        Assert.Equal(5, handledEvents.Count);
    }

    [Fact]
    public void WaitForEvent_returns_the_event_and_never_completes_once_cancelled()
    {
        var wait = new WaitForEvent<RingEvent>();
        var cancelledWait = new WaitForEvent<RingEvent>();
        cancelledWait.Cancel();

        var sentEvent = new RingEvent();
        Events.DispatchEvent(sentEvent);
        Assert.Same(sentEvent, wait.Task.Result);
        Assert.False(wait.keepWaiting);
        Assert.False(cancelledWait.Task.IsCompleted);
    }

    [Fact]
    public void Only_one_event_manager_exists_and_a_destroyed_one_can_be_replaced()
    {
        // the first use must create a manager with an object of its own
        var firstManager = Events;
        Assert.Equal("Oskel.Events.EventManager (Singleton)", firstManager.Object.Name);

        // a second manager must destroy itself
        var secondObject = new SceneObject("second");
        secondObject.Add<EventManager>();
        Assert.True(secondObject.IsDestroyed);
        Assert.Same(firstManager, Events);

        // after the manager was destroyed, there must be none until the game restarts
        firstManager.Object.Destroy();
        Assert.Null(EventManager.InstanceOrNull);
        EventManager.ClearShutdownFlag(); // a restart calls this
        Assert.NotSame(firstManager, Events);
    }

    record BaseEvent : GameEvent;

    sealed record RingEvent(string Visitor = "") : BaseEvent;

    sealed record KnockEvent : GameEvent;
}

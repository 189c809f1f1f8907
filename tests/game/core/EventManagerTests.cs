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

    void HandleFirst(RingEvent rang) => handledEvents.Add("first " + rang.Visitor);
    void HandleSecond(RingEvent rang) => handledEvents.Add("second " + rang.Visitor);

    [Fact]
    public void Listeners_receive_only_their_exact_event_class_once_and_in_order()
    {
        Events.AddListener<RingEvent>(HandleFirst);
        Events.AddListener<RingEvent>(HandleSecond);

        // registering a listener a second time must change nothing
        Events.AddListener<RingEvent>(HandleFirst);
        Events.AddListener<BaseEvent>(_ => handledEvents.Add("base"));

        Events.DispatchEvent(new RingEvent("Ada"));
        Assert.Equal(["first Ada", "second Ada"], handledEvents);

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

        void ReplaceFirstWithSecond(RingEvent rang)
        {
            Events.RemoveListener<RingEvent>(HandleFirst);
            Events.AddListener<RingEvent>(HandleSecond);
        }
    }

    [Fact]
    public void One_time_listener_receives_one_event_even_if_added_during_a_dispatch()
    {
        Events.AddListenerOnce<RingEvent>(HandleFirst);

        // the second listener is added while the first event is dispatched, so it must receive only the second event
        Events.AddListenerOnce<RingEvent>(_ => Events.AddListenerOnce<RingEvent>(HandleSecond));
        Events.DispatchEvent(new RingEvent("1"));
        Events.DispatchEvent(new RingEvent("2"));

        // the used listeners must stay removed when another one is added
        Events.AddListener<KnockEvent>(_ => { });
        Assert.Equal(["first 1", "second 2"], handledEvents);
        Assert.False(Events.HasListener<RingEvent>(HandleFirst));
        Assert.False(Events.HasListener<RingEvent>(HandleSecond));
    }

    [Fact]
    public void One_time_listener_can_register_itself_again_during_a_dispatch()
    {
        var callCount = 0;
        Events.AddListenerOnce<RingEvent>(RegisterAgainTwice);
        for (var sentCount = 0; sentCount < 5; sentCount++)
            Events.DispatchEvent(new RingEvent());

        Assert.Equal(3, callCount);
        Assert.False(Events.HasListener<RingEvent>(RegisterAgainTwice));

        void RegisterAgainTwice(RingEvent _)
        {
            callCount++;
            if (callCount < 3)
                Events.AddListenerOnce<RingEvent>(RegisterAgainTwice);
        }
    }

    [Fact]
    public void Event_without_listeners_logs_a_warning_or_waits_for_a_listener()
    {
        Events.DispatchEvent(new RingEvent("lost"));
        Assert.False(Events.QueueEvent(new RingEvent("lost too")));
        Assert.Equal(["Event: Tests.Game.Core.EventManagerTests+RingEvent has no listeners",
            "EventManager: QueueEvent failed due to no listeners for event: Tests.Game.Core.EventManagerTests+RingEvent"], warnings);

        // waiting events must be sent in the frame after their listeners were added, in the order in which the events were queued
        Events.QueueEventUntilThereIsListener(new RingEvent("parked"));
        Events.QueueEventUntilThereIsListener(new KnockEvent());
        StepWorld();
        Events.AddListener<KnockEvent>(_ => handledEvents.Add("knocked"));
        Events.AddListener<RingEvent>(HandleFirst);
        Assert.Empty(handledEvents);
        StepWorld();
        Assert.Equal(["first parked", "knocked"], handledEvents);

        // an event that has a listener already must not wait
        Events.QueueEventUntilThereIsListener(new RingEvent("at once"));
        Assert.Equal("first at once", handledEvents[^1]);
    }

    [Fact]
    public void Time_limit_spreads_queued_events_over_several_frames()
    {
        // each event counts as one step, so the limit is exceeded after the third one
        Events.LimitQueueProcesing = true;
        Events.QueueProcessTime = 2.5f * GameTime.StepSeconds;
        Events.AddListener<RingEvent>(HandleFirst);
        StepWorld();

        for (var index = 0; index < 5; index++)
            Events.QueueEvent(new RingEvent());
        StepWorld();
        Assert.Equal(3, handledEvents.Count);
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
        var firstManager = Events;
        Assert.Equal("Oskel.Events.EventManager (Singleton)", firstManager.Object.Name);

        // a second manager must destroy itself
        var secondObject = new SceneObject("second");
        secondObject.Add<EventManager>();
        Assert.True(secondObject.IsDestroyed);
        Assert.Same(firstManager, Events);

        // a destroyed manager must only be replaced after this was allowed
        firstManager.Object.Destroy();
        Assert.Null(EventManager.InstanceOrNull);
        EventManager.ClearShutdownFlag();
        Assert.NotSame(firstManager, Events);
    }

    record BaseEvent : GameEvent;

    sealed record RingEvent(string Visitor = "") : BaseEvent;

    sealed record KnockEvent : GameEvent;
}

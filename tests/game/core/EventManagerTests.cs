namespace Tests.Game.Core;

public sealed class EventManagerTests : WorldTest
{
    record Base : GameEvent;
    sealed record Rang(string Who = "") : Base;
    sealed record Knocked : GameEvent;

    readonly List<string> heard = [];
    readonly List<string> warnings = [];

    static EventManager Bus => EventManager.Instance;

    public EventManagerTests() => Log.MessageWritten += Listen;

    public override void Dispose()
    {
        Log.MessageWritten -= Listen;
        base.Dispose();
    }

    void Listen(LogLevel level, string text, Exception? failure) => warnings.Add(text);

    void First(Rang rang) => heard.Add("first " + rang.Who);
    void Second(Rang rang) => heard.Add("second " + rang.Who);

    [Fact]
    public void Listeners_hear_their_exact_class_once_and_in_order()
    {
        Bus.AddListener<Rang>(First);
        Bus.AddListener<Rang>(Second);
        Bus.AddListener<Rang>(First);
        Bus.AddListener<Base>(_ => heard.Add("base"));
        Bus.DispatchEvent(new Rang("Ada"));
        Bus.RemoveListener<Rang>(First);
        Bus.DispatchEvent(new Rang("Bo"));
        Assert.Equal(["first Ada", "second Ada", "second Bo"], heard);
    }

    [Fact]
    public void A_dispatch_keeps_the_listeners_it_began_with()
    {
        Bus.AddListener<Rang>(Meddle);
        Bus.AddListener<Rang>(First);
        Bus.DispatchEvent(new Rang("1"));
        Bus.DispatchEvent(new Rang("2"));
        Assert.Equal(["first 1", "second 2"], heard);

        void Meddle(Rang rang)
        {
            Bus.RemoveListener<Rang>(First);
            Bus.AddListener<Rang>(Second);
        }
    }

    [Fact]
    public void A_one_shot_listener_hears_one_event_also_when_it_came_during_another()
    {
        Bus.AddListenerOnce<Rang>(First);
        Bus.AddListenerOnce<Rang>(_ => Bus.AddListenerOnce<Rang>(Second));
        Bus.DispatchEvent(new Rang("1"));
        Bus.DispatchEvent(new Rang("2"));
        Bus.AddListener<Knocked>(_ => { });
        Assert.Equal(["first 1", "second 2"], heard);
        Assert.False(Bus.HasListener<Rang>(First));
        Assert.False(Bus.HasListener<Rang>(Second));
    }

    [Fact]
    public void A_one_shot_listener_may_ask_for_the_next_event_while_it_hears_one()
    {
        var times = 0;
        Bus.AddListenerOnce<Rang>(Again);
        for (var sent = 0; sent < 5; sent++)
            Bus.DispatchEvent(new Rang());
        Assert.Equal((3, false), (times, Bus.HasListener<Rang>(Again)));

        void Again(Rang _)
        {
            if (++times < 3)
                Bus.AddListenerOnce<Rang>(Again);
        }
    }

    [Fact]
    public void An_event_without_listener_is_lost_with_a_word_or_parked()
    {
        Bus.DispatchEvent(new Rang("lost"));
        Assert.False(Bus.QueueEvent(new Rang("lost too")));
        Assert.Equal(["Event: Tests.Game.Core.EventManagerTests+Rang has no listeners",
            "EventManager: QueueEvent failed due to no listeners for event: Tests.Game.Core.EventManagerTests+Rang"], warnings);
        Bus.QueueEventUntilThereIsListener(new Rang("parked"));
        Bus.QueueEventUntilThereIsListener(new Knocked());
        Step();
        Bus.AddListener<Knocked>(_ => heard.Add("knocked"));
        Bus.AddListener<Rang>(First);
        Assert.Empty(heard);
        Step();
        Assert.Equal(["first parked", "knocked"], heard);
        Bus.QueueEventUntilThereIsListener(new Rang("at once"));
        Assert.Equal("first at once", heard[^1]);
    }

    [Fact]
    public void A_budget_spreads_a_burst_over_frames()
    {
        (Bus.LimitQueueProcesing, Bus.QueueProcessTime) = (true, 2.5f * GameTime.StepLength);
        Bus.AddListener<Rang>(First);
        Step();
        for (var index = 0; index < 5; index++)
            Bus.QueueEvent(new Rang());
        Step();
        Assert.Equal(3, heard.Count);
        Step();
        Assert.Equal(5, heard.Count);
    }

    [Fact]
    public void A_wait_ends_with_the_event_itself_or_never_once_cancelled()
    {
        var (wait, cancelled) = (new WaitForEvent<Rang>(), new WaitForEvent<Rang>());
        cancelled.Cancel();
        var rang = new Rang();
        Bus.DispatchEvent(rang);
        Assert.Same(rang, wait.Task.Result);
        Assert.False(wait.keepWaiting);
        Assert.False(cancelled.Task.IsCompleted);
    }

    [Fact]
    public void There_is_one_bus_until_it_ends_and_a_new_one_when_asked_for()
    {
        var bus = Bus;
        var second = new SceneObject("second");
        second.Add<EventManager>();
        Assert.True(second.IsDestroyed);
        Assert.Same(bus, Bus);
        Assert.Equal("Oskel.Events.EventManager (Singleton)", bus.Object.Name);
        bus.Object.Destroy();
        Assert.Null(EventManager.InstanceOrNull);
        EventManager.ClearShutdownFlag();
        Assert.NotSame(bus, Bus);
    }
}

using System.Runtime.CompilerServices;

namespace Bench;

static class EventFigures
{
    static readonly TestEvent testEvent = new();
    static int receivedEvents;

    [MethodImpl(MethodImplOptions.NoInlining)]
    static void CountEvent(TestEvent _) => receivedEvents++;

    public static IEnumerable<Figure> All =>
    [
        new("events", "time of an event with one listener, compared with a direct call", "x", 8, () => MeasureEvents() / MeasureDirectCalls()),
        new("events", "bytes allocated for 10,000 events with one listener", "B", 0,
            () => MeasureWithListener(eventManager => FigureRunner.MeasureAllocation(1, _ => MeasureEvents(eventManager, 10_000)))),
    ];

    static double MeasureEvents() =>
        MeasureWithListener(eventManager => FigureRunner.MeasureNanoseconds(1_000_000, calls => MeasureEvents(eventManager, calls)));

    static void MeasureEvents(EventManager eventManager, int calls)
    {
        for (var call = 0; call < calls; call++)
            eventManager.DispatchEvent(testEvent);
    }

    /// <summary>Returns the nanoseconds of calling the listener without the event manager.</summary>
    static double MeasureDirectCalls()
    {
        // calls it through a delegate, as the event manager does
        EventManager.EventDelegate<TestEvent> listener = CountEvent;
        return FigureRunner.MeasureNanoseconds(1_000_000, calls =>
        {
            for (var call = 0; call < calls; call++)
                listener(testEvent);
        });
    }

    static double MeasureWithListener(Func<EventManager, double> measure)
    {
        using var world = new World(new ManualClock());
        var eventManager = EventManager.Instance;
        eventManager.AddListener<TestEvent>(CountEvent);
        return measure(eventManager);
    }

    sealed record TestEvent : GameEvent;
}

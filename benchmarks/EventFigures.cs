using System.Runtime.CompilerServices;

namespace Bench;

static class EventFigures
{
    sealed record Ticked : GameEvent;

    static readonly Ticked ticked = new();
    static int heard;

    [MethodImpl(MethodImplOptions.NoInlining)]
    static void Hear(Ticked _) => heard++;

    public static IEnumerable<Figure> All =>
    [
        new("events", "time of an event with one listener, compared with a direct call", "x", 8, () => Send() / Call()),
        new("events", "bytes allocated for 10,000 events with one listener", "B", 0,
            () => With(eventManager => FigureTable.MeasureAllocation(1, _ => Send(eventManager, 10_000)))),
    ];

    static double Send() => With(eventManager => FigureTable.MeasureNanoseconds(1_000_000, calls => Send(eventManager, calls)));

    static void Send(EventManager eventManager, int calls)
    {
        for (var call = 0; call < calls; call++)
            eventManager.DispatchEvent(ticked);
    }

    static double Call()
    {
        EventManager.EventDelegate<Ticked> listener = Hear;
        return FigureTable.MeasureNanoseconds(1_000_000, calls =>
        {
            for (var call = 0; call < calls; call++)
                listener(ticked);
        });
    }

    static double With(Func<EventManager, double> measure)
    {
        using var world = new World(new ManualClock());
        var eventManager = EventManager.Instance;
        eventManager.AddListener<Ticked>(Hear);
        return measure(eventManager);
    }
}

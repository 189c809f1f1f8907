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
        new("events", "event to one listener, against a direct delegate call", "x", 8, () => Send() / Call()),
        new("events", "memory for 10,000 events to one listener", "B", 0, () => With(bus => FigureTable.MeasureAllocation(1, _ => Send(bus, 10_000)))),
    ];

    static double Send() => With(bus => FigureTable.MeasureNanoseconds(1_000_000, calls => Send(bus, calls)));

    static void Send(EventManager bus, int calls)
    {
        for (var call = 0; call < calls; call++)
            bus.DispatchEvent(ticked);
    }

    static double Call()
    {
        EventManager.EventDelegate<Ticked> hear = Hear;
        return FigureTable.MeasureNanoseconds(1_000_000, calls =>
        {
            for (var call = 0; call < calls; call++)
                hear(ticked);
        });
    }

    static double With(Func<EventManager, double> measure)
    {
        using var world = new World(new ManualClock());
        var bus = EventManager.Instance;
        bus.AddListener<Ticked>(Hear);
        return measure(bus);
    }
}

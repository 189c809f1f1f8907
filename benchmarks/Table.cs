using System.Diagnostics;

namespace Bench;

/// <summary>One figure: what it measures, what it must reach, and how it is taken.</summary>
public sealed record Figure(string Group, string Name, string Unit, double Limit, Func<double> Measure)
{
    /// <summary>Whether it says how long the machine works, not how long players do.</summary>
    public bool IsTime => Unit == "ms";
}

/// <summary>Takes the figures one after another and prints them beside their limits.</summary>
public static class Table
{
    /// <summary>Every class that has figures states them as <c>All</c>.</summary>
    static IEnumerable<Figure> Figures => Kinds.Classes
        .Select(static type => type.GetProperty("All", typeof(IEnumerable<Figure>))?.GetValue(null)).OfType<IEnumerable<Figure>>().SelectMany(static figures => figures);

    /// <summary>Takes the figures of the named groups, or all.</summary>
    public static int Run(string[] groups)
    {
        var known = Figures.ToLookup(static figure => figure.Group);
        if (!Array.TrueForAll(groups, known.Contains))
        {
            Console.WriteLine($"There are these groups: {string.Join(' ', known.Select(static group => group.Key))}");
            return 2;
        }
        var missed = 0;
        Console.WriteLine($"{"",-6} {"figure",-70} {"measured",12} {"at most",12}");
        foreach (var group in known.Where(group => groups.Length == 0 || groups.Contains(group.Key)))
        {
            // a machine may be fast now and slow in half an hour
            var slowness = group.Any(static figure => figure.IsTime) ? Machine.Slowness() : 1;
            if (slowness > 1)
                Console.WriteLine($"this machine is slow now: what follows may take {slowness} times as long as usual");
            missed += group.Count(figure => !Holds(figure, slowness));
        }
        Console.WriteLine(missed == 0 ? "all within their limits" : $"{missed} missed");
        return missed == 0 ? 0 : 1;
    }

    /// <summary>Takes one figure and prints it.</summary>
    static bool Holds(Figure figure, double slowness)
    {
        var limit = figure.IsTime ? figure.Limit * slowness : figure.Limit;
        var measured = double.NaN;
        try
        {
            measured = figure.Measure();
        }
        catch (Exception failure)
        {
            Console.WriteLine($"{figure.Name}: {failure}");
        }
        var holds = measured <= limit;
        Console.WriteLine($"{(holds ? "ok" : "MISSED"),-6} {figure.Name,-70} {measured,8:0.###} {figure.Unit,-3} {limit,8:0.###} {figure.Unit}");
        return holds;
    }

    /// <summary>How far a value lies outside its range.</summary>
    public static double Off(double value, double min, double max) => Math.Max(0, Math.Max(min - value, value - max));

    /// <summary>Median nanoseconds of one call, over several rounds after a warm-up.</summary>
    public static double Nanoseconds(int calls, Action<int> run, int rounds = 15)
    {
        for (var warm = 0; warm < 5; warm++)
        {
            run(calls);
            Thread.Sleep(20);
        }
        return Median(rounds, () =>
        {
            var start = Stopwatch.GetTimestamp();
            run(calls);
            return Stopwatch.GetElapsedTime(start).TotalNanoseconds / calls;
        });
    }

    public static double Median(int rounds, Func<double> measure)
    {
        var taken = new double[rounds];
        for (var round = 0; round < rounds; round++)
            taken[round] = measure();
        Array.Sort(taken);
        return taken[rounds / 2];
    }

    /// <summary>Milliseconds for which the gates shut on the way into a room, whatever lies behind them.</summary>
    public const double Gates = 750;

    /// <summary>Whoever enters a room comes from the town: what all pictures share, such as the maps of their shadows, stands already.</summary>
    public static WindowDevice OpenWindow()
    {
        var device = WindowDevice.TryOpen("bench") ?? throw new InvalidOperationException("this figure needs a screen");
        device.Quality = Quality.Low;
        device.BeginFrame();
        device.Draw(new Stage(), new View(Vector3.One, -Vector3.UnitY), null, layers: -1);
        device.EndFrame();
        return device;
    }

    /// <summary>One step of the world, and its picture as the window shows it.</summary>
    public static void Frame(World world, IDevice device)
    {
        world.Step();
        device.BeginFrame();
        world.Cameras.Draw(device);
        world.Ui.Composer.Draw(device);
        device.EndFrame();
        world.EndFrame();
    }

    /// <summary>Milliseconds that all cores together work for a frame, on average.</summary>
    public static double ProcessorTime(int frames, Action frame)
    {
        var before = Environment.CpuUsage.TotalTime;
        for (var index = 0; index < frames; index++)
            frame();
        return (Environment.CpuUsage.TotalTime - before).TotalMilliseconds / frames;
    }

    /// <summary>Bytes that this thread allocates in a quiet frame. Now and then a countdown goes on in one: the others count.</summary>
    public static double AllocatedInFrame(int frames, Action frame) => Median(frames, () =>
    {
        var before = GC.GetAllocatedBytesForCurrentThread();
        frame();
        return GC.GetAllocatedBytesForCurrentThread() - before;
    });

    /// <summary>Bytes that this thread allocates in one call, on average.</summary>
    public static double Allocated(int calls, Action<int> run)
    {
        // the compiler takes its time to make the code as good as it will be
        for (var warm = 0; warm < 8; warm++)
        {
            run(calls);
            Thread.Sleep(120);
        }
        var before = GC.GetAllocatedBytesForCurrentThread();
        run(calls);
        return (GC.GetAllocatedBytesForCurrentThread() - before) / (double)calls;
    }
}

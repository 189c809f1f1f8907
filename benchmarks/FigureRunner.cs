using System.Diagnostics;

namespace Bench;

/// <summary>One measured value of the benchmark, with its unit, its upper limit, and the method that measures it.</summary>
public sealed record Figure(string Group, string Name, string Unit, double MaxValue, Func<double> MeasureValue)
{
    /// <summary>True if the value is computing time, which depends on the machine, and not time in the game.</summary>
    public bool IsComputingTime => Unit == "ms";
}

/// <summary>Measures all figures one after another and prints them beside their limits.</summary>
public static class FigureRunner
{
    /// <summary>All figures, collected from every class that has a static property called <c>All</c>.</summary>
    static IEnumerable<Figure> AllFigures => ImplementationFinder.AllClasses
        .Select(static type => type.GetProperty("All", typeof(IEnumerable<Figure>))?.GetValue(null)).OfType<IEnumerable<Figure>>()
        .SelectMany(static figures => figures);

    /// <summary>Measures the figures of the given groups, or all figures if no group is given. Returns the exit code of the program.</summary>
    public static int MeasureGroups(string[] groups)
    {
        var figuresByGroup = AllFigures.ToLookup(static figure => figure.Group);
        if (!Array.TrueForAll(groups, figuresByGroup.Contains))
        {
            Console.WriteLine($"There are these groups: {string.Join(' ', figuresByGroup.Select(static group => group.Key))}");
            return 2;
        }

        var missedCount = 0;
        Console.WriteLine($"{"",-6} {"figure",-70} {"measured",12} {"at most",12}");
        foreach (var group in figuresByGroup.Where(group => groups.Length == 0 || groups.Contains(group.Key)))
        {
            // measures the machine's speed again for each group, because it can change during a long run
            var slowness = group.Any(static figure => figure.IsComputingTime) ? MachineSpeed.GetSlowdown() : 1;
            if (slowness > 1)
                Console.WriteLine($"this machine is slow now: the following figures may take {slowness} times as long as usual");
            missedCount += group.Count(figure => !MeasureAndPrint(figure, slowness));
        }

        Console.WriteLine(missedCount == 0 ? "all within their limits" : $"{missedCount} missed");
        return missedCount == 0 ? 0 : 1;
    }

    /// <summary>Measures one figure, prints it, and returns whether it is within its limit.</summary>
    static bool MeasureAndPrint(Figure figure, double slowness)
    {
        var limit = figure.IsComputingTime ? figure.MaxValue * slowness : figure.MaxValue;
        var measured = double.NaN;
        try
        {
            measured = figure.MeasureValue();
        }
        catch (Exception failure)
        {
            Console.WriteLine($"{figure.Name}: {failure}");
        }

        var isWithinLimit = measured <= limit;
        Console.WriteLine($"{(isWithinLimit ? "ok" : "MISSED"),-6} {figure.Name,-70} {measured,8:0.###} {figure.Unit,-3} {limit,8:0.###} {figure.Unit}");
        return isWithinLimit;
    }

    /// <summary>Returns how far a value lies outside its range; 0 if it lies inside.</summary>
    public static double GetDistanceFromRange(double value, double min, double max) => Math.Max(0, Math.Max(min - value, value - max));

    /// <summary>Returns the median duration of one call in nanoseconds, over several rounds after a warm-up.</summary>
    public static double MeasureNanoseconds(int calls, Action<int> run, int rounds = 15)
    {
        for (var warmUpRound = 0; warmUpRound < 5; warmUpRound++)
        {
            run(calls);
            Thread.Sleep(20);
        }

        return MeasureMedian(rounds, () =>
        {
            var start = Stopwatch.GetTimestamp();
            run(calls);
            return Stopwatch.GetElapsedTime(start).TotalNanoseconds / calls;
        });
    }

    /// <summary>Runs an action once, and returns how many milliseconds it took.</summary>
    public static double MeasureMilliseconds(Action action)
    {
        var start = Stopwatch.GetTimestamp();
        action();
        return Stopwatch.GetElapsedTime(start).TotalMilliseconds;
    }

    public static double MeasureMedian(int rounds, Func<double> measure)
    {
        var results = new double[rounds];
        for (var round = 0; round < rounds; round++)
            results[round] = measure();
        Array.Sort(results);
        return results[rounds / 2];
    }

    /// <summary>The milliseconds of the gate animation, which plays on the way into a room however fast the room loads.</summary>
    public const double GateMilliseconds = 750;

    /// <summary>Opens a window and draws an empty scene, so that resources that all pictures share, such as shadow maps, exist before the
    /// measurement.</summary>
    public static WindowDevice OpenWindow()
    {
        var device = WindowDevice.TryOpen("bench") ?? throw new InvalidOperationException("this figure needs a screen");
        device.Quality = RenderQuality.Low;

        var emptyScene = new RenderScene();
        var viewFromAbove = new CameraView(Vector3.One, -Vector3.UnitY);
        device.BeginFrame();
        device.Draw(emptyScene, viewFromAbove);
        device.EndFrame();
        return device;
    }

    /// <summary>Runs one step of the world and draws it as the game's window does.</summary>
    public static void RunFrame(World world, IDevice device)
    {
        world.Step();
        device.BeginFrame();
        world.Cameras.Draw(device);
        world.Ui.Renderer.Draw(device);
        device.EndFrame();
        world.EndFrame();
    }

    /// <summary>Returns the average processor time of a frame in milliseconds, summed over all cores.</summary>
    public static double MeasureProcessorTime(int frames, Action frame)
    {
        var before = Environment.CpuUsage.TotalTime;
        for (var index = 0; index < frames; index++)
            frame();
        return (Environment.CpuUsage.TotalTime - before).TotalMilliseconds / frames;
    }

    /// <summary>Returns the bytes that this thread allocates in a typical frame. The median leaves out the few frames in which a countdown changes its
    /// text.</summary>
    public static double MeasureFrameAllocation(int frames, Action frame) => MeasureMedian(frames, () =>
    {
        var before = GC.GetAllocatedBytesForCurrentThread();
        frame();
        return GC.GetAllocatedBytesForCurrentThread() - before;
    });

    /// <summary>Returns how many bytes this thread allocates in one call on average.</summary>
    public static double MeasureAllocation(int calls, Action<int> run)
    {
        // warms up the code; the pauses give the JIT compiler time to optimise it in the background
        for (var warmUpRound = 0; warmUpRound < 8; warmUpRound++)
        {
            run(calls);
            Thread.Sleep(120);
        }

        var before = GC.GetAllocatedBytesForCurrentThread();
        run(calls);
        return (GC.GetAllocatedBytesForCurrentThread() - before) / (double)calls;
    }
}

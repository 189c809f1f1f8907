using System.Diagnostics;
using Vantor.Analytics;
using Vantor.Events.Gameplay;

namespace Bench;

/// <summary>Measures the time and memory that analytics events take.</summary>
static class AnalyticsFigures
{
    const int Frames = 1200, Rounds = 8;

    public static IEnumerable<Figure> All =>
    [
        new("analytics", "bytes that analytics allocate in 1,200 idle frames of the city", "B", 0, static () =>
        {
            // takes the lowest of several rounds, because code allocates less after the compiler has optimised it
            var rounds = Enumerable.Range(0, Rounds)
                .Select(static _ => (With: CityMenuFigures.MeasureInCity(static town => MeasureWithAnalytics(town, MeasureIdleAllocation)),
                    Without: CityMenuFigures.MeasureInCity(MeasureIdleAllocation))).ToArray();
            return rounds.Min(static round => round.With) - rounds.Min(static round => round.Without);
        }),
        new("analytics", "game time for the slowest analytics event, the end of an auction", "ms", 0.1,
            static () => CityMenuFigures.MeasureInCity(static town => MeasureWithAnalytics(town, static _ =>
            {
                // warms up code that runs for the first time
                for (var warm = 0; warm < 100; warm++)
                    EventManager.Instance.DispatchEvent(new OnGameplayResultsFinished());
                return FigureRunner.MeasureMedian(200, static () =>
                {
                    var start = Stopwatch.GetTimestamp();
                    EventManager.Instance.DispatchEvent(new OnGameplayResultsFinished());
                    return Stopwatch.GetElapsedTime(start).TotalMilliseconds;
                });
            }))),
    ];

    /// <summary>Returns the bytes that many idle frames of the city allocate together.</summary>
    static double MeasureIdleAllocation(CityMenuFigures.BenchmarkCity town)
    {
        // waits until the events have passed that are sent once at the start
        for (var round = 0; round < 10; round++)
            town.GetLongestFrameTime();

        var allocatedBytes = 0.0;
        for (var frame = 0; frame < Frames; frame++)
            allocatedBytes += town.MeasureFrameAllocation();
        return allocatedBytes;
    }

    /// <summary>Measures in a city that writes its analytics events to a file, as in the real game.</summary>
    static double MeasureWithAnalytics(CityMenuFigures.BenchmarkCity town, Func<CityMenuFigures.BenchmarkCity, double> measure)
    {
        var folder = Directory.CreateTempSubdirectory("bench-");
        try
        {
            using var analyticsWriter = new AnalyticsFileWriter(Path.Combine(folder.FullName, "analytics.jsonl"), TimeProvider.System, static () => "bench");
            town.World.GetSingleton<PlatformServices>().EventAnalytics = analyticsWriter;
            AnalyticsSystemFactory.AddAnalyticsToCurrentWorld();
            analyticsWriter.SetSendingAllowed(true);
            return measure(town);
        }
        finally
        {
            folder.Delete(recursive: true);
        }
    }
}

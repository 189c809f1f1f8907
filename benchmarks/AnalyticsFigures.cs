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
                .Select(static _ => (With: CityMenuFigures.MeasureInCity(static city => MeasureWithAnalytics(city, MeasureIdleAllocation)),
                    Without: CityMenuFigures.MeasureInCity(MeasureIdleAllocation))).ToArray();
            return rounds.Min(static round => round.With) - rounds.Min(static round => round.Without);
        }),
        new("analytics", "game time for the slowest analytics event, the end of an auction", "ms", 0.1,
            static () => CityMenuFigures.MeasureInCity(static city => MeasureWithAnalytics(city, static _ =>
            {
                // warms up code that runs for the first time
                for (var round = 0; round < 100; round++)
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
    static double MeasureIdleAllocation(CityMenuFigures.BenchmarkCity city)
    {
        // the game sends some events only once, soon after the start
        city.RunFrames(2000);

        var allocatedBytes = 0.0;
        for (var frame = 0; frame < Frames; frame++)
            allocatedBytes += city.MeasureFrameAllocation();
        return allocatedBytes;
    }

    /// <summary>Measures in a city that writes its analytics events to a file, as in the real game.</summary>
    static double MeasureWithAnalytics(CityMenuFigures.BenchmarkCity city, Func<CityMenuFigures.BenchmarkCity, double> measure)
    {
        var folder = Directory.CreateTempSubdirectory("bench-");
        try
        {
            var file = Path.Combine(folder.FullName, "analytics.jsonl");
            using var analyticsWriter = new AnalyticsFileWriter(file, TimeProvider.System, findSession: static () => "bench");
            city.World.GetSingleton<PlatformServices>().EventAnalytics = analyticsWriter;
            AnalyticsSystemFactory.AddAnalyticsToCurrentWorld();
            analyticsWriter.SetSendingAllowed(true);
            return measure(city);
        }
        finally
        {
            folder.Delete(recursive: true);
        }
    }
}

using System.Diagnostics;
using Vantor.Server;

namespace Bench;

/// <summary>Measures the server's access to all made-up players.</summary>
static class WorldFigures
{
    static readonly DateTime now = new(2030, 1, 1, 0, 0, 0, DateTimeKind.Utc);

    public static IEnumerable<Figure> All =>
    [
        new("world", "the hundred richest", "ms", 5, static () =>
            Measure(static (settings, day) => settings.Bots.FindRichest(100, now.AddDays(day)).Sum(one => one.GetProfile(now).networth.GetTotalNetWorth()))),
        new("world", "the town of a stranger", "ms", 10, static () => Measure(static (settings, day) => new CityVisitFactory(settings)
            .Create(settings.Bots.PickRandom(1, 30..40, null, new(day), now)[0], now).networth)),
    ];

    static double Measure(Func<Settings, int, long> work)
    {
        var settings = BenchmarkSettings.Settings;
        work(settings, 0);
        var day = 0;
        return FigureTable.MeasureMedian(50, () =>
        {
            var start = Stopwatch.GetTimestamp();
            work(settings, ++day);
            return Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        });
    }
}

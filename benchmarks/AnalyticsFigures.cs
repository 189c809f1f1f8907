using System.Diagnostics;
using Vantor.Analytics;
using Vantor.Events.Gameplay;

namespace Bench;

/// <summary>What the game's notes cost the player.</summary>
static class AnalyticsFigures
{
    const int Frames = 1200, Rounds = 8;

    public static IEnumerable<Figure> All =>
    [
        new("analytics", "bytes allocated in 1,200 quiet frames of the city, more than without notes", "B", 0, static () =>
        {
            // code that the runtime has compiled anew allocates less, so the least of several rounds counts
            var rounds = Enumerable.Range(0, Rounds).Select(static _ => (With: CityMenuFigures.Run(static town => WithNotes(town, AllocateQuietly)), Without: CityMenuFigures.Run(AllocateQuietly))).ToArray();
            return rounds.Min(static round => round.With) - rounds.Min(static round => round.Without);
        }),
        new("analytics", "the game's share of the dearest record, an auction's end", "ms", 0.1, static () => CityMenuFigures.Run(static town => WithNotes(town, static _ =>
        {
            // the first ones meet code that has never run
            for (var warm = 0; warm < 100; warm++)
                EventManager.Instance.DispatchEvent(new OnGameplayResultsFinished());
            return Table.Median(200, static () =>
            {
                var start = Stopwatch.GetTimestamp();
                EventManager.Instance.DispatchEvent(new OnGameplayResultsFinished());
                return Stopwatch.GetElapsedTime(start).TotalMilliseconds;
            });
        }))),
    ];

    static double AllocateQuietly(CityMenuFigures.Town town)
    {
        // at first it tells who plays, and how
        for (var seconds = 0; seconds < 10; seconds++)
            town.Longest();
        return Enumerable.Range(0, Frames).Sum(_ => town.Allocated());
    }

    static double WithNotes(CityMenuFigures.Town town, Func<CityMenuFigures.Town, double> measure)
    {
        var folder = Directory.CreateTempSubdirectory("bench-");
        try
        {
            using var diary = new AnalyticsDiary(Path.Combine(folder.FullName, "analytics.jsonl"), TimeProvider.System, static () => "bench");
            town.World.Slot<OutsideServices>().Events = diary;
            AnalyticsSystems.Build();
            diary.Allow(true);
            return measure(town);
        }
        finally
        {
            folder.Delete(recursive: true);
        }
    }
}

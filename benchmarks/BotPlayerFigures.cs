using Vantor.Server;

namespace Bench;

/// <summary>Measures how fast the server finds made-up players and creates their cities.</summary>
static class BotPlayerFigures
{
    static readonly DateTime now = new(2030, 1, 1, 0, 0, 0, DateTimeKind.Utc);

    public static IEnumerable<Figure> All =>
    [
        new("world", "finding the hundred richest players", "ms", 5, static () =>
            MeasureAction(static (settings, day) => settings.Bots.FindRichestBots(100, now.AddDays(day))
                .Sum(one => one.GetProfile(now).networth.GetTotalNetWorth()))),
        new("world", "creating the city of a made-up player", "ms", 10, static () => MeasureAction(static (settings, day) => new CityVisitFactory(settings)
            .CreateVisit(settings.Bots.PickRandomBots(1, 30..40, null, new(day), now)[0], now).networth)),
    ];

    /// <summary>Returns the median duration of an action in milliseconds. Each call receives the number of another day.</summary>
    static double MeasureAction(Func<Settings, int, long> action)
    {
        // the call for day 0 isn't measured, because it runs code for the first time
        action(BenchmarkSettings.Settings, 0);
        var day = 0;
        return FigureRunner.MeasureMedian(50, () =>
        {
            day++;
            return FigureRunner.MeasureMilliseconds(() => action(BenchmarkSettings.Settings, day));
        });
    }
}

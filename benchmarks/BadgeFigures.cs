using System.Diagnostics;

namespace Bench;

/// <summary>What it costs that the town says what is ready.</summary>
static class BadgeFigures
{
    public static IEnumerable<Figure> All =>
    [
        new("badges", "all badges of a grown town look again", "ms", 2, static () => CityMenuFigures.Run(static town =>
        {
            var badges = town.World.Scenes.FindAll<BuildingNotificationsTriggerComponent>();
            // the first looks meet code that has never run
            badges.ForEach(static badge => badge.ForceUpdateNotification());
            town.Longest();
            return Table.Median(50, () =>
            {
                var start = Stopwatch.GetTimestamp();
                badges.ForEach(static badge => badge.ForceUpdateNotification());
                return Stopwatch.GetElapsedTime(start).TotalMilliseconds;
            });
        })),
        new("badges", "bytes allocated in a quiet frame under them", "B", 0, static () => CityMenuFigures.Run(static town =>
        {
            town.Longest();
            return Table.Median(600, town.Allocated);
        })),
    ];
}

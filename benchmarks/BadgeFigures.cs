namespace Bench;

/// <summary>Counts the badges that a player sees in the city after a night away, and measures what they cost.</summary>
static class BadgeFigures
{
    /// <summary>Number of buildings in the city. Each shows at most one badge.</summary>
    const int Buildings = 30;

    static List<BuildingNotificationsTriggerComponent> Badges =>
        World.Current.Scenes.FindAll<BuildingNotificationsTriggerComponent>().FindAll(static badge => badge.uiBuildingView is not null);

    public static IEnumerable<Figure> All =>
    [
        .. Count(SampleProgress.Middle),
        .. Count(SampleProgress.Full),
        new("badges", "all badges of a grown town look again", "ms", 2, static () => AtHome(static _ =>
        {
            var badges = Badges;
            // warms up code that runs for the first time
            Look();
            return BenchmarkGame.MeasureFrameTime(50, Look);

            void Look() => badges.ForEach(static badge => badge.ForceUpdateNotification());
        })),
        new("badges", "a frame while the town is dragged under arrows", "ms", 33,
            static () => FromNear(static game => game.MeasureDragging(new(640, 400), new(260, 0), BenchmarkGame.MeasureFrameTime))),
        // 133 ms is four cores for a thirtieth of a second. Unlike the duration, processor time hardly depends on other programs.
        new("badges", "processor time of such a frame, all cores", "ms", 133,
            static () => FromNear(static game => game.MeasureDragging(new(640, 400), new(260, 0), FigureTable.MeasureProcessorTime))),
        new("badges", "bytes allocated in a quiet frame under them", "B", 0, static () => AtHome(static game => game.MeasureAllocation())),
    ];

    static Figure[] Count(SampleProgress progress) =>
    [
        new("badges", $"{progress}: things that wait after a night away", "", 5 * Buildings, () => AtHome(static _ =>
            Badges.Sum(static badge => badge.buildingBaseNotificationComponent.Count(static test => test.CheckActiveNotification())), progress)),
        new("badges", $"{progress}: of them call", "", CityBadgeManager.MaxLargeBadges,
            () => AtHome(static game => CityBadgeManager.Find(game.World)!.LargeBadgeCount, progress)),
        new("badges", $"{progress}: and whisper", "", Buildings, () =>
            AtHome(static game => Badges.Count(static badge => badge.notificationIsActive) - CityBadgeManager.Find(game.World)!.LargeBadgeCount, progress)),
    ];

    static double AtHome(Func<BenchmarkGame, double> measure, SampleProgress progress = SampleProgress.Full) =>
        BenchmarkGame.MeasureOnPage(CityPages.Main, measure, progress, hoursAway: 8);

    static double FromNear(Func<BenchmarkGame, double> measure) => BenchmarkGame.MeasureOnPage("town from near", measure);
}

namespace Bench;

/// <summary>Counts the badges over buildings that a player sees in the city after a night away, and measures the time and memory that they take.</summary>
static class BadgeFigures
{
    /// <summary>The number of buildings in the city. Each building shows at most one badge.</summary>
    const int Buildings = 30;

    static List<BuildingNotificationsTriggerComponent> Badges =>
        World.Current.Scenes.FindAll<BuildingNotificationsTriggerComponent>().FindAll(static badge => badge.uiBuildingView is not null);

    public static IEnumerable<Figure> All =>
    [
        .. Count(SampleProgress.Middle),
        .. Count(SampleProgress.Full),
        new("badges", "updating all badges of a large city", "ms", 2, static () => AtHome(static _ =>
        {
            var badges = Badges;
            // warms up code that runs for the first time
            Look();
            return BenchmarkGame.MeasureFrameTime(50, Look);

            void Look() => badges.ForEach(static badge => badge.ForceUpdateNotification());
        })),
        new("badges", "frame time while the city is dragged under its badges", "ms", 33,
            static () => FromNear(static game => game.MeasureDragging(new(640, 400), new(260, 0), BenchmarkGame.MeasureFrameTime))),
        // 133 ms is the time of four processor cores for a thirtieth of a second. Unlike the frame time, it hardly depends on other programs.
        new("badges", "processor time of such a frame, on all cores", "ms", 133,
            static () => FromNear(static game => game.MeasureDragging(new(640, 400), new(260, 0), FigureTable.MeasureProcessorTime))),
        new("badges", "bytes allocated in an idle frame with badges", "B", 0, static () => AtHome(static game => game.MeasureAllocation())),
    ];

    static Figure[] Count(SampleProgress progress) =>
    [
        new("badges", $"{progress} player: things to do after a night away", "", 5 * Buildings, () => AtHome(static _ =>
            Badges.Sum(static badge => badge.buildingBaseNotificationComponent.Count(static test => test.CheckActiveNotification())), progress)),
        new("badges", $"{progress} player: large badges for them", "", CityBadgeManager.MaxLargeBadges,
            () => AtHome(static game => CityBadgeManager.Find(game.World)!.LargeBadgeCount, progress)),
        new("badges", $"{progress} player: small badges for them", "", Buildings, () =>
            AtHome(static game => Badges.Count(static badge => badge.notificationIsActive) - CityBadgeManager.Find(game.World)!.LargeBadgeCount, progress)),
    ];

    static double AtHome(Func<BenchmarkGame, double> measure, SampleProgress progress = SampleProgress.Full) =>
        BenchmarkGame.MeasureOnPage(CityPages.Main, measure, progress, hoursAway: 8);

    static double FromNear(Func<BenchmarkGame, double> measure) => BenchmarkGame.MeasureOnPage("town from near", measure);
}

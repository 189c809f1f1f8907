namespace Bench;

/// <summary>Counts the badges over buildings that a player sees in the city after a night away, and measures the time and memory that they take.</summary>
static class BadgeFigures
{
    /// <summary>The number of buildings in the city. Each building shows at most one badge.</summary>
    const int BuildingCount = 30;

    static List<BuildingNotificationsTriggerComponent> Badges =>
        World.Current.Scenes.FindAll<BuildingNotificationsTriggerComponent>().FindAll(static badge => badge.uiBuildingView is not null);

    public static IEnumerable<Figure> All =>
    [
        .. CountBadges(SamplePlayerProgress.Middle),
        .. CountBadges(SamplePlayerProgress.Full),
        new("badges", "updating all badges of a large city", "ms", 2, static () => MeasureInCity(static _ =>
        {
            var badges = Badges;
            // warms up code that runs for the first time
            Look();
            return BenchmarkGame.MeasureFrameTime(50, Look);

            void Look() => badges.ForEach(static badge => badge.ForceUpdateNotification());
        })),
        new("badges", "frame time while the city is dragged under its badges", "ms", 33,
            static () => MeasureInCityCloseUp(static game => game.MeasureDragging(new(640, 400), new(260, 0), BenchmarkGame.MeasureFrameTime))),
        // 133 ms is the time of four processor cores for a thirtieth of a second. Unlike the frame time, it hardly depends on other programs.
        new("badges", "processor time of such a frame, on all cores", "ms", 133,
            static () => MeasureInCityCloseUp(static game => game.MeasureDragging(new(640, 400), new(260, 0), FigureRunner.MeasureProcessorTime))),
        new("badges", "bytes allocated in an idle frame with badges", "B", 0, static () => MeasureInCity(static game => game.MeasureAllocation())),
    ];

    static Figure[] CountBadges(SamplePlayerProgress progress) =>
    [
        new("badges", $"{progress} player: things to do after a night away", "", 5 * BuildingCount, () => MeasureInCity(static _ =>
            Badges.Sum(static badge => badge.buildingBaseNotificationComponent.Count(static test => test.CheckActiveNotification())), progress)),
        new("badges", $"{progress} player: large badges for them", "", LargeBadgeSelector.MaxLargeBadges,
            () => MeasureInCity(static game => LargeBadgeSelector.Find(game.World)!.LargeBadgeCount, progress)),
        new("badges", $"{progress} player: small badges for them", "", BuildingCount, () =>
            MeasureInCity(static game => Badges.Count(static badge => badge.notificationIsActive)
                - LargeBadgeSelector.Find(game.World)!.LargeBadgeCount, progress)),
    ];

    static double MeasureInCity(Func<BenchmarkGame, double> measure, SamplePlayerProgress progress = SamplePlayerProgress.Full) =>
        BenchmarkGame.MeasureOnPage(CityPages.Main, measure, progress, hoursAway: 8);

    static double MeasureInCityCloseUp(Func<BenchmarkGame, double> measure) => BenchmarkGame.MeasureOnPage("town from near", measure);
}

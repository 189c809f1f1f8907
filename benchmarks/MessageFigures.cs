namespace Bench;

/// <summary>Measures how fast the newspaper, the quiz, the question about notifications and the guest book open, and how much memory waiting notifications
/// take.</summary>
static class MessageFigures
{
    /// <summary>The number of frames in which the newspaper spins.</summary>
    const int SpinFrames = 45;

    static readonly (string Name, string Page)[] windows =
    [
        ("the newspaper", PopupNews.PageName), ("a quiz", PopUpSurvey.PageName),
        ("the question about notifications", LocalNotificationController.POPUP_ASK_TURN_ON_NOTIFICATIONS),
        ("the guest book", GameReviewController.IN_GAME_REVIEW),
    ];

    public static IEnumerable<Figure> All =>
    [
        .. windows.Select(static window => new Figure("messages", $"opening {window.Name}", "ms", 500,
            () => BenchmarkGame.MeasureOnPage(CityPages.Main, game => MeasureOpening(game, window.Page)))),
        new("messages", "frame time while the newspaper spins", "ms", 28, static () => MeasureSpinning(BenchmarkGame.MeasureFrameTime)),
        // 133 ms is the time of four processor cores for a thirtieth of a second. Unlike the frame time, it hardly depends on other programs.
        new("messages", "processor time of such a frame, on all cores", "ms", 133, static () => MeasureSpinning(FigureRunner.MeasureProcessorTime)),
        new("messages", "bytes allocated in an idle frame while ten notifications wait", "B", 0,
            static () => BenchmarkGame.MeasureOnPage(CityPages.Main, static game =>
            {
                for (var hour = 1; hour <= 10; hour++)
                    LocalNotificationFactory.CreateNotification(LocalNotificationType.CLEANING_ITEM_COMPLETED, $"{hour}",
                        LocalNotificationFactory.LocalNow.Date.AddDays(1).AddHours(8 + hour), "cleaning_notification").SendNotification();
                return GameData.Get<RuntimeLocalNotificationScriptable>().Data.GetAllLocalNotifications().Count >= 10 ? game.MeasureAllocation()
                    : double.NaN;
            })),
    ];

    static double MeasureOpening(BenchmarkGame game, string page) => game.MeasureOpening(
        () => EventManager.Instance.DispatchEvent(new TriggerOpenPopup(page)),
        () => GameData.Pages.IsTopPopup(page));

    static double MeasureSpinning(Func<int, Action, double> measure) => BenchmarkGame.MeasureOnPage(CityPages.Main, game =>
    {
        MeasureOpening(game, PopupNews.PageName);
        return measure(SpinFrames, game.Step);
    });
}

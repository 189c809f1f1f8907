namespace Bench;

/// <summary>Measures how fast the newspaper, the quiz, the question about notifications and the guest book open, and what waiting notifications cost.</summary>
static class MessageFigures
{
    /// <summary>Number of frames in which the newspaper spins.</summary>
    const int Spinning = 45;

    static readonly (string Name, string Page)[] windows =
    [
        ("the newspaper", PopupNews.PageName), ("a quiz", PopUpSurvey.PageName),
        ("Bob's question", LocalNotificationController.POPUP_ASK_TURN_ON_NOTIFICATIONS), ("the guest book", GameReviewController.IN_GAME_REVIEW),
    ];

    public static IEnumerable<Figure> All =>
    [
        .. windows.Select(static window => new Figure("messages", $"{window.Name} opens", "ms", 500,
            () => BenchmarkGame.MeasureOnPage(CityPages.Main, game => Open(game, window.Page)))),
        new("messages", "a frame while the paper spins", "ms", 28, static () => Spin(BenchmarkGame.MeasureFrameTime)),
        // 133 ms is four cores for a thirtieth of a second. Unlike the duration, processor time hardly depends on other programs.
        new("messages", "processor time of such a frame, all cores", "ms", 133, static () => Spin(FigureTable.MeasureProcessorTime)),
        new("messages", "bytes allocated in a quiet frame while ten notifications wait", "B", 0,
            static () => BenchmarkGame.MeasureOnPage(CityPages.Main, static game =>
            {
                for (var hour = 1; hour <= 10; hour++)
                    LocalNotificationFactory.Make(LocalNotificationType.CLEANING_ITEM_COMPLETED, $"{hour}",
                        LocalNotificationFactory.Now.Date.AddDays(1).AddHours(8 + hour), "cleaning_notification").SendNotification();
                return DataContainers.Get<RuntimeLocalNotificationScriptable>().Data.GetAllLocalNotifications(false).Count >= 10 ? game.MeasureAllocation()
                    : double.NaN;
            })),
    ];

    static double Open(BenchmarkGame game, string page) => game.MeasureOpening(
        () => EventManager.Instance.DispatchEvent(new TriggerOpenPopup(page)),
        () => DataContainers.Get<RuntimePagesScriptable>().Data.GetCurrentPopup() == page);

    static double Spin(Func<int, Action, double> measure) => BenchmarkGame.MeasureOnPage(CityPages.Main, game =>
    {
        Open(game, PopupNews.PageName);
        return measure(Spinning, game.Step);
    });
}

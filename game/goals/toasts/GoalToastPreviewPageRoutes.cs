namespace Vantor.App;

/// <summary>Shows toast notifications about goals, for screenshots.</summary>
sealed class GoalToastPreviewPageRoutes : IPageRoutes
{
    public IEnumerable<PageRoute> Routes =>
    [
        new("toast of a mission", static () => PageRoute.OpenPageWithAction(ShowMissionToast)),
        new("toast of a finished task", static () => PageRoute.OpenPageWithAction(ShowFinishedTaskToast)),
    ];

    static void ShowMissionToast() => ShowToast(new MissionsToastNotificationData(GameData.PlayerMission, previousProgress: 0));

    static void ShowFinishedTaskToast()
    {
        var tasks = GameData.PlayerDailyTasks.tasks;
        var shownTask = tasks.Find(static task => task.IsCompleted()) ?? tasks[0];
        ShowToast(new DailyTaskToastNotificationData(shownTask, previousProgress: 0));
    }

    static void ShowToast(ToastNotificationData toast)
    {
        // shows the notification for a minute, so that there is enough time for a screenshot
        foreach (var view in World.Current.Scenes.Find<ToastNotificationController>()!.toastsView.Values)
            view.completeDuration = 60;
        Send(new TriggerToastNotification(toast));
    }
}

namespace Vantor.App;

/// <summary>Shows toast notifications about goals, for screenshots.</summary>
sealed class GoalToastPreviewPageRoutes : IPageRoutes
{
    public IEnumerable<PageRoute> Routes =>
    [
        new("toast of a mission", static () => ShowToast(static player => new MissionsToastNotificationData(player.playerMission, 0))),
        new("toast of a finished task", static () => ShowToast(static player =>
            new DailyTaskToastNotificationData(player.playerDailyTasks.tasks.Find(static task => task.IsCompleted()) ?? player.playerDailyTasks.tasks[0], 0))),
    ];

    static Task ShowToast(Func<PlayerData, ToastNotificationData> createData)
    {
        // shows the notification for a minute, so that there is enough time for a screenshot
        foreach (var view in World.Current.Scenes.Find<ToastNotificationController>()!.toastsView.Values)
            view.completeDuration = 60;
        Send(new TriggerToastNotification(createData(GameData.Player)));
        return Task.CompletedTask;
    }
}

namespace Vantor.App;

sealed class GoalToastWays : IPageWays
{
    public IEnumerable<PageWay> Ways =>
    [
        new("toast of a mission", static () => Tell(static player => new MissionsToastNotificationData(player.playerMission, 0))),
        new("toast of a finished task", static () => Tell(static player => new DailyTaskToastNotificationData(player.playerDailyTasks.tasks.Find(static task => task.IsCompleted()) ?? player.playerDailyTasks.tasks[0], 0))),
    ];

    static Task Tell(Func<PlayerData, ToastNotificationData> find)
    {
        // keeps the notification visible long enough for a screenshot
        foreach (var view in World.Current.Scenes.Find<ToastNotificationController>()!.toastsView.Values)
            view.completeDuration = 60;
        Send(new TriggerToastNotification(find(Containers.Get<RuntimePlayerDataScriptable>().Data)));
        return Task.CompletedTask;
    }
}

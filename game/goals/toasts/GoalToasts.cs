namespace Vantor.UI;

/// <summary>Tells of goals that went on, where it happened: below the top bar and the balances that come in there.</summary>
public static class GoalToasts
{
    const float Below = 132;

    static readonly Vector2 above = new(0.5f, 1);

    public static ToastNotificationController Build(SceneObject layer) => layer.Add<ToastNotificationController>(toasts =>
    {
        // what lies beside a building has its name there
        toasts.showOn = [.. ScenePages.WithTopBar(layer.World).Where(static page => !ScenePages.IsFull(page) && (page == CityPages.Main || !CityPages.IsBesideTown(page)))];
        toasts.toastsView = BuildViews(layer, above, HubTasksToastNotificationView.Large, new(0, -Below)).ToDictionary(static one => one.Key, static one => (ToastNotificationView)one.Value);
        toasts.lateTaps = layer.Child("late taps").Pinned(above, HubTasksToastNotificationView.Large, new(0, -Below));
        toasts.lateTaps.Add<Shape>(static shape => shape.Style = Theme.Bare);
        toasts.lateTaps.SetActive(false);
    });

    /// <summary>A card for each kind of goal, all at one place.</summary>
    public static Dictionary<ToastNotificationType, HubTasksToastNotificationView> BuildViews(SceneObject layer, Vector2 anchor, Vector2 size, Vector2 place, bool isQuiet = false)
    {
        var tasks = HubTasksToastNotificationView.Build<TasksToastNotificationView>(layer, anchor, size, place, isQuiet);
        return new()
        {
            [ToastNotificationType.BIG_TASKS] = HubTasksToastNotificationView.Build<BigTasksToastNotificationView>(layer, anchor, size, place, isQuiet),
            [ToastNotificationType.MISSIONS] = HubTasksToastNotificationView.Build<MissionToastNotificationView>(layer, anchor, size, place, isQuiet),
            [ToastNotificationType.TASKS] = tasks,
            [ToastNotificationType.SEASON_TASKS] = tasks,
            [ToastNotificationType.DAILY_TASKS] = HubTasksToastNotificationView.Build<DailyTasksToastNotificationView>(layer, anchor, size, place, isQuiet),
        };
    }
}

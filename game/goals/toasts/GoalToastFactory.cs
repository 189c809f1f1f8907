namespace Vantor.UI;

/// <summary>Creates the toast notifications that show the player's progress in missions and tasks.</summary>
public static class GoalToastFactory
{
    static readonly Vector2 upperLeftCorner = new(0, 1), toastSize = new(364, 52);

    public static ToastNotificationController BuildToastController(SceneObject parent) => parent.Add<ToastNotificationController>(toasts =>
    {
        // excludes the map and the pages that open beside a building, because the notification would cover a part of these pages
        toasts.showOn = [.. ScenePages.GetPagesWithTopBar(parent.World).Where(static page => !ScenePages.CoversCity(page)
            && page != MapPageNames.Map && (page == CityPages.Main || !CityPages.KeepsCityVisible(page)))];
        // the left ends of the two rows in which the notification can appear: one below the top bar, beside the name of an open building,
        // and one at the lower edge of the screen
        toasts.rows = [parent.AddChild("above").PinAt(upperLeftCorner, size: toastSize,
            offset: new(512, -RoomHeaderFactory.HeaderDistanceFromTop - (RoomHeaderFactory.HeaderHeight - toastSize.Y) / 2)),
            parent.AddChild("below").PinAt(default, size: toastSize, offset: new(176, Theme.SpacingM))];
        toasts.toastArea = parent.AddChild("toasts").PinAt(upperLeftCorner, size: toastSize);
        toasts.toastsView = BuildGoalToastViews(toasts.toastArea, upperLeftCorner, toastSize, default)
            .ToDictionary(static one => one.Key, static one => (ToastNotificationView)one.Value);
    });

    /// <summary>Creates a notification for each kind of goal. All of them have the same position.</summary>
    public static Dictionary<ToastNotificationType, HubTasksToastNotificationView> BuildGoalToastViews(SceneObject parent,
        Vector2 anchor, Vector2 size, Vector2 position, bool isQuiet = false)
    {
        var tasks = HubTasksToastNotificationView.BuildCard<TasksToastNotificationView>(parent, anchor, size, position, isQuiet);
        return new()
        {
            [ToastNotificationType.BIG_TASKS] = HubTasksToastNotificationView.BuildCard<BigTasksToastNotificationView>(parent, anchor, size, position, isQuiet),
            [ToastNotificationType.MISSIONS] = HubTasksToastNotificationView.BuildCard<MissionToastNotificationView>(parent, anchor, size, position, isQuiet),
            [ToastNotificationType.TASKS] = tasks,
            [ToastNotificationType.SEASON_TASKS] = tasks,
            [ToastNotificationType.DAILY_TASKS] = HubTasksToastNotificationView.BuildCard<DailyTasksToastNotificationView>(parent,
                anchor, size, position, isQuiet),
        };
    }
}

namespace Vantor.UI;

/// <summary>Creates the toast notifications that show the progress of goals, below the top bar.</summary>
public static class GoalToastFactory
{
    static readonly Vector2 corner = new(0, 1), size = new(364, 52);

    public static ToastNotificationController Build(SceneObject layer) => layer.Add<ToastNotificationController>(toasts =>
    {
        // excludes pages where the notification would cover something: pages beside buildings, whose name is there, and the map with its places
        toasts.showOn = [.. ScenePages.GetPagesWithTopBar(layer.World).Where(static page => !ScenePages.CoversCity(page)
            && page != MapPages.Map && (page == CityPages.Main || !CityPages.KeepsCityVisible(page)))];
        // in rooms, beside the name of the building; in the city, between the lower buttons
        toasts.rows = [layer.Child("above").PinAt(corner, size, new(512, -RoomHeader.Top - (RoomHeader.Height - size.Y) / 2)),
            layer.Child("below").PinAt(default, size, new(176, Theme.SpacingM))];
        toasts.place = layer.Child("toasts").PinAt(corner, size);
        toasts.toastsView = BuildViews(toasts.place, corner, size, default).ToDictionary(static one => one.Key, static one => (ToastNotificationView)one.Value);
    });

    /// <summary>Creates a notification view for each kind of goal, all at the same position.</summary>
    public static Dictionary<ToastNotificationType, HubTasksToastNotificationView> BuildViews(SceneObject layer,
        Vector2 anchor, Vector2 size, Vector2 place, bool isQuiet = false)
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

namespace Vantor.UI;

/// <summary>Creates the toast notifications that show the player's progress in missions and tasks.</summary>
public static class GoalToastFactory
{
    static readonly Vector2 corner = new(0, 1), size = new(364, 52);

    public static ToastNotificationController Build(SceneObject parent) => parent.Add<ToastNotificationController>(toasts =>
    {
        // excludes the map and the pages that open beside a building, because the notification would cover something there
        toasts.showOn = [.. ScenePages.GetPagesWithTopBar(parent.World).Where(static page => !ScenePages.CoversCity(page)
            && page != MapPages.Map && (page == CityPages.Main || !CityPages.KeepsCityVisible(page)))];
        // the notification's two possible positions: beside the building's name in rooms, and between the lower buttons in the city
        toasts.rows = [parent.Child("above").PinAt(corner, size, new(512, -RoomHeader.Top - (RoomHeader.Height - size.Y) / 2)),
            parent.Child("below").PinAt(default, size, new(176, Theme.SpacingM))];
        toasts.place = parent.Child("toasts").PinAt(corner, size);
        toasts.toastsView = BuildViews(toasts.place, corner, size, default).ToDictionary(static one => one.Key, static one => (ToastNotificationView)one.Value);
    });

    /// <summary>Creates a notification for each kind of goal. All of them have the same position.</summary>
    public static Dictionary<ToastNotificationType, HubTasksToastNotificationView> BuildViews(SceneObject parent,
        Vector2 anchor, Vector2 size, Vector2 position, bool isQuiet = false)
    {
        var tasks = HubTasksToastNotificationView.Build<TasksToastNotificationView>(parent, anchor, size, position, isQuiet);
        return new()
        {
            [ToastNotificationType.BIG_TASKS] = HubTasksToastNotificationView.Build<BigTasksToastNotificationView>(parent, anchor, size, position, isQuiet),
            [ToastNotificationType.MISSIONS] = HubTasksToastNotificationView.Build<MissionToastNotificationView>(parent, anchor, size, position, isQuiet),
            [ToastNotificationType.TASKS] = tasks,
            [ToastNotificationType.SEASON_TASKS] = tasks,
            [ToastNotificationType.DAILY_TASKS] = HubTasksToastNotificationView.Build<DailyTasksToastNotificationView>(parent, anchor, size, position, isQuiet),
        };
    }
}

namespace Vantor.UI;

/// <summary>Tells of goals that went on, where it happened: below the top bar, beside the sign that each room has there.</summary>
public static class GoalToasts
{
    static readonly Vector2 corner = new(0, 1), size = new(364, 52);

    public static ToastNotificationController Build(SceneObject layer) => layer.Add<ToastNotificationController>(toasts =>
    {
        // what lies beside a building has its name there, and the map is full of places that may be tapped
        toasts.showOn = [.. ScenePages.WithTopBar(layer.World).Where(static page => !ScenePages.IsFull(page) && page != MapPages.Map && (page == CityPages.Main || !CityPages.IsBesideTown(page)))];
        // beside the sign of a room, or between the buttons below the town
        toasts.rows = [layer.Child("above").Pinned(corner, size, new(512, -RoomHead.Top - (RoomHead.Height - size.Y) / 2)), layer.Child("below").Pinned(default, size, new(176, Theme.Room))];
        toasts.place = layer.Child("toasts").Pinned(corner, size);
        toasts.toastsView = BuildViews(toasts.place, corner, size, default).ToDictionary(static one => one.Key, static one => (ToastNotificationView)one.Value);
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

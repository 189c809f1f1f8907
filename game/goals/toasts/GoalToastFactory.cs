namespace Vantor.UI;

/// <summary>Creates the toast notifications that show the player's progress in missions and tasks.</summary>
public static class GoalToastFactory
{
    static readonly Vector2 upperLeftCorner = new(0, 1), toastSize = new(364, 52);

    public static ToastNotificationController BuildToastController(SceneObject parent) => parent.Add<ToastNotificationController>(toasts =>
    {
        toasts.showOn = [.. ScenePages.GetPagesWithTopBar(parent.World).Where(HasRoomForToast)];
        toasts.rows = [AddUpperRow(parent), AddLowerRow(parent)];
        toasts.toastArea = parent.AddChild("toasts").PinAt(upperLeftCorner, size: toastSize);
        toasts.toastsView = BuildGoalToastViews(toasts.toastArea, upperLeftCorner, toastSize, position: default)
            .ToDictionary(static entry => entry.Key, static entry => (ToastNotificationView)entry.Value);
    });

    /// <summary>Returns false for the map and for pages that open beside a building, because the notification would cover a part of these pages.</summary>
    static bool HasRoomForToast(string page)
    {
        var opensBesideBuilding = page != CityPages.Main && CityPages.KeepsCityVisible(page);
        return !ScenePages.CoversCity(page) && page != MapPageNames.Map && !opensBesideBuilding;
    }

    /// <summary>Adds the left end of the row below the top bar, beside the name of an open building.</summary>
    static SceneObject AddUpperRow(SceneObject parent)
    {
        // farther to the left, a notification would cover the sign above the second press of the scrapyard
        const float x = 592;
        var y = -RoomHeaderFactory.HeaderDistanceFromTop - (RoomHeaderFactory.HeaderHeight - toastSize.Y) / 2;
        return parent.AddChild("above").PinAt(upperLeftCorner, size: toastSize, offset: new(x, y));
    }

    /// <summary>Adds the left end of the row at the lower edge of the screen.</summary>
    static SceneObject AddLowerRow(SceneObject parent) =>
        parent.AddChild("below").PinAt(Anchor.BottomLeft, size: toastSize, offset: new(176, Theme.SpacingM));

    /// <summary>Creates a notification for each kind of goal. All of them have the same position.</summary>
    /// <param name="isQuiet">True for a less prominent button and a simple fade.</param>
    public static Dictionary<ToastNotificationType, HubTasksToastNotificationView> BuildGoalToastViews(SceneObject parent,
        Vector2 anchor, Vector2 size, Vector2 position, bool isQuiet = false)
    {
        var tasksCard = BuildCard<TasksToastNotificationView>();
        return new()
        {
            [ToastNotificationType.BIG_TASKS] = BuildCard<BigTasksToastNotificationView>(),
            [ToastNotificationType.MISSIONS] = BuildCard<MissionToastNotificationView>(),
            [ToastNotificationType.TASKS] = tasksCard,
            [ToastNotificationType.SEASON_TASKS] = tasksCard,
            [ToastNotificationType.DAILY_TASKS] = BuildCard<DailyTasksToastNotificationView>(),
        };

        T BuildCard<T>() where T : HubTasksToastNotificationView, new() =>
            HubTasksToastNotificationView.BuildCard<T>(parent, anchor, size, position, isQuiet);
    }
}

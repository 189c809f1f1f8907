namespace Vantor;

/// <summary>Checks for one reason why a building needs the player's attention, such as a finished item. Each feature has subclasses for its building.</summary>
public abstract class BuildingBaseNotificationComponent : Component
{
    public CityNotificationType notificationType;

    /// <summary>The type of the building's large badge. NONE if this component only ever shows a small badge.</summary>
    public NotificationIndicatorType notificationIndicatorType = NotificationIndicatorType.NONE;

    /// <summary>Whether this check for notifications applies to visited cities, and not to the player's own city.</summary>
    public bool isVisitNotification;

    /// <summary>The icon on the building's small badge. Empty if this component never shows a small badge.</summary>
    public string smallBadgeIcon = "important";

    /// <summary>The id of the picture on the large badge, such as the id of the finished item.</summary>
    public string largeBadgePicture { get; protected set; } = "";

    /// <summary>
    /// The number on the building's notification badge. After the player has visited the building, the large badge only returns when this number has grown.
    /// </summary>
    public int badgeNumber { get; protected set; } = 1;

    /// <summary>Whether <see cref="badgeNumber"/> is a number of hours.</summary>
    public bool showsHours { get; private set; }

    protected BuildingNotificationsTriggerComponent badge => field ??= Object.Get<BuildingNotificationsTriggerComponent>()!;

    protected static DateTime Now => GameTimeController.GetServerCurrentTime();

    /// <summary>
    /// Returns whether the building now needs the player's attention for this reason. Called after each change of the player's data, and at the times that were
    /// given to <see cref="BuildingNotificationsTriggerComponent.ScheduleCheck"/>. Implementations also set the number and the picture of the badge.
    /// </summary>
    public abstract bool CheckActiveNotification();

    /// <summary>Shows on the badge how many hours are left until the given time, rounded up. Updates the badge every hour.</summary>
    protected void ShowHoursLeft(DateTime end)
    {
        badgeNumber = (int)Math.Ceiling((end - Now).TotalHours);
        showsHours = true;

        var nextNumber = badgeNumber - 1;
        badge.ScheduleCheck(end.AddHours(-nextNumber));
    }

    /// <summary>Shows on the badge the number of items in the list, and the picture of the first one. Returns false if the list is empty.</summary>
    protected bool TryShowItemCount(List<RuntimeItemData> items)
    {
        badgeNumber = items.Count;
        largeBadgePicture = items.Count > 0 ? items[0].itemConfigId : "";
        return badgeNumber > 0;
    }
}

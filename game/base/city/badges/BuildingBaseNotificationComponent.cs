namespace Vantor;

/// <summary>Checks whether one kind of thing in a building needs the player's attention. Subclasses lie in the folder of their feature.</summary>
public abstract class BuildingBaseNotificationComponent : Component
{
    public CityNotificationType notificationType;

    /// <summary>The type of the large badge and its arrow at the edge of the screen. NONE if the check only shows a small badge.</summary>
    public NotificationIndicatorType notificationIndicatorType = NotificationIndicatorType.NONE;

    /// <summary>Whether the check applies to visited cities instead of the player's own.</summary>
    public bool isVisitNotification;

    /// <summary>The icon of the small badge. Empty if another sign of the building already shows the same.</summary>
    public string icon = "important";

    /// <summary>The id of the portrait on the large badge, such as the item that is ready.</summary>
    public string portrait { get; protected set; } = "";

    /// <summary>The number on the badge. Once the player has been in the building, the large badge returns only when the number grows.</summary>
    public int amount { get; protected set; } = 1;

    /// <summary>Whether <see cref="amount"/> is the number of hours until something is ready.</summary>
    public bool showsHours { get; private set; }

    protected BuildingNotificationsTriggerComponent badge => field ??= Object.Get<BuildingNotificationsTriggerComponent>()!;

    protected static PlayerData Player => DataContainers.Get<RuntimePlayerDataScriptable>().Data;

    protected static DateTime Now => GameTimeController.GetServerCurrentTime();

    public abstract bool CheckActiveNotification();

    /// <summary>Shows the hours that are left until the given time, rounded up, and checks again when they change.</summary>
    protected void ShowHoursUntil(DateTime end)
    {
        (amount, showsHours) = ((int)Math.Ceiling((end - Now).TotalHours), true);
        badge.CheckAgainAt(end.AddHours(1 - amount));
    }

    /// <summary>Shows how many items there are, with the portrait of the first. Returns false if there are none.</summary>
    protected bool ShowItems(List<RuntimeItemData> finds)
    {
        (amount, portrait) = (finds.Count, finds.Count > 0 ? finds[0].itemConfigId : "");
        return amount > 0;
    }
}

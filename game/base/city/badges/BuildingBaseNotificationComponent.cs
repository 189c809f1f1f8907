namespace Vantor;

/// <summary>One thing that may wait for the player in a building. It lies with the feature that it is about.</summary>
public abstract class BuildingBaseNotificationComponent : Component
{
    public CityNotificationType notificationType;

    /// <summary>What calls leads arrows to it; what only whispers has none.</summary>
    public NotificationIndicatorType notificationIndicatorType = NotificationIndicatorType.NONE;

    /// <summary>It counts in cities that the player visits, not in his own.</summary>
    public bool isVisitNotification;

    /// <summary>Whispers are icons; without one, another sign of the building says it already.</summary>
    public string icon = "important";

    /// <summary>The portrait of the very thing that waits.</summary>
    public string thing { get; protected set; } = "";

    /// <summary>How many of them. Once the player has seen them, only more of them call again.</summary>
    public int amount { get; protected set; } = 1;

    /// <summary>It counts the hours until something is there again.</summary>
    public bool countsHours { get; private set; }

    protected BuildingNotificationsTriggerComponent badge => field ??= Object.Get<BuildingNotificationsTriggerComponent>()!;

    protected static PlayerData Player => Containers.Get<RuntimePlayerDataScriptable>().Data;

    protected static DateTime Now => GameTimeController.GetServerCurrentTime();

    public abstract bool CheckActiveNotification();

    /// <summary>Counts down to a moment.</summary>
    protected void CountHours(DateTime end)
    {
        (amount, countsHours) = ((int)Math.Ceiling((end - Now).TotalHours), true);
        badge.LookAgainAt(end.AddHours(1 - amount));
    }

    /// <summary>Counts finds, the first of which is shown.</summary>
    protected bool Show(List<RuntimeItemData> finds)
    {
        (amount, thing) = (finds.Count, finds.Count > 0 ? finds[0].itemConfigId : "");
        return amount > 0;
    }
}

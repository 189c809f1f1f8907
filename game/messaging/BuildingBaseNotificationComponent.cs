namespace Vantor;

/// <summary>Whether one thing waits for the player in a building.</summary>
public abstract class BuildingBaseNotificationComponent : Component
{
    public CityNotificationType notificationType;

    /// <summary>It counts in cities that the player visits, not in his own.</summary>
    public bool isVisitNotification;

    public abstract bool CheckActiveNotification();
}

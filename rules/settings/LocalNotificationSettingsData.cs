namespace Vantor.SettingsData;

/// <summary>When the device may remind of the game.</summary>
public class LocalNotificationSettingsData
{
    public bool enableIOS;
    public bool enableAndroid;

    /// <summary>Two reminders closer than this conflict.</summary>
    public float cooldownHours;
    public bool showInForeground;

    /// <summary>The first and the last time of day for a reminder.</summary>
    public TimeOnly notificationTimeStart;
    public TimeOnly notificationTimeEnd;
    public AskTurnOnNotificationData askTurnOnNotificationData = new();
}

/// <summary>When the player is asked to allow reminders.</summary>
public class AskTurnOnNotificationData
{
    public bool isEnabled = true;
    public int startLevel = 5;

    /// <summary>Minutes between two questions.</summary>
    public float timePeriodicity = 100;
}

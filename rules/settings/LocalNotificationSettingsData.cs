namespace Vantor.SettingsData;

/// <summary>When the device can show reminders to play.</summary>
public class LocalNotificationSettingsData
{
    public bool enableIOS;
    public bool enableAndroid;

    /// <summary>The minimum number of hours between two reminders.</summary>
    public float cooldownHours;
    public bool showInForeground;

    /// <summary>The earliest and the latest time of day for reminders.</summary>
    public TimeOnly notificationTimeStart;
    public TimeOnly notificationTimeEnd;
    public AskTurnOnNotificationData askTurnOnNotificationData = new();
}

/// <summary>When the player is asked to allow reminders.</summary>
public class AskTurnOnNotificationData
{
    public bool isEnabled = true;
    public int startLevel = 5;

    /// <summary>The minimum number of minutes between two such questions.</summary>
    public float timePeriodicity = 100;
}

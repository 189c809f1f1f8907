namespace Vantor.SettingsData;

/// <summary>Settings for the reminders to play that the device shows while the game runs in the background.</summary>
public class LocalNotificationSettingsData
{
    public bool enableIOS;
    public bool enableAndroid;

    /// <summary>The minimum number of hours between two reminders.</summary>
    public float cooldownHours;
    public bool showInForeground;

    /// <summary>The time of day from which reminders can be shown.</summary>
    public TimeOnly notificationTimeStart;

    /// <summary>The time of day until which reminders can be shown.</summary>
    public TimeOnly notificationTimeEnd;
    public AskTurnOnNotificationData askTurnOnNotificationData = new();
}

/// <summary>Settings for the question whether the game may show reminders.</summary>
public class AskTurnOnNotificationData
{
    public bool isEnabled = true;
    public int startLevel = 5;

    /// <summary>The minimum number of minutes before the player is asked again whether the game may show reminders.</summary>
    public float timePeriodicity = 100;
}

namespace Vantor.Events;

public record TriggerLocalNotification(LocalNotificationSettings localNotificationSettings) : GameEvent;

public record TriggerCancelLocalNotification(LocalNotificationType notificationType, string id) : GameEvent;

/// <summary>Leads an arrow to an object that lies outside the picture.</summary>
public record TriggerNotificationIndicator(
    SceneObject target, NotificationIndicatorType notificationType, Action? onClickCallback = null) : GameEvent
{
    /// <summary>The portrait of what waits there.</summary>
    public string picture { get; init; } = "";

    /// <summary>Icons that say it instead.</summary>
    public string text { get; init; } = "";

    /// <summary>Its own sign in the town. Where a bar or button would cover it, the arrow takes its place.</summary>
    public SceneObject? sign { get; init; }

    /// <summary>Where that hangs, unless the top bar leaves no room.</summary>
    public Vector2 signPlace { get; init; }

    /// <summary>Metres above the object at which the sign hangs.</summary>
    public float height { get; init; }
}

public record TriggerRemoveNotificationIndicator(SceneObject target) : GameEvent;

public record TriggerCategoryCheckNotifications(string category) : GameEvent;

public record TriggerToastNotification(ToastNotificationData data) : GameEvent;

public record TriggerAskTurnOnNotifications : GameEvent;

public record TriggerPopupAskTurnOnNotifications(bool ignoreValidation = false) : GameEvent;

/// <param name="ignoreValidation">Whatever the prompt's own conditions say.</param>
public record TriggerGameReview(bool ignoreValidation = false) : GameEvent;

public record OnGameReview : GameEvent;

public record TriggerSurvey(SurveyData data) : GameEvent;

/// <summary>The player's answer before an important item is used up.</summary>
public record OnImportantItemConfirmation(bool accepted) : GameEvent;

namespace Vantor.Events;

public record TriggerLocalNotification(LocalNotificationSettings localNotificationSettings) : GameEvent;

public record TriggerCancelLocalNotification(LocalNotificationType notificationType, string id) : GameEvent;

/// <summary>Shows an arrow at the edge of the screen that points to an object outside of it.</summary>
public record TriggerNotificationIndicator(
    SceneObject target, NotificationIndicatorType notificationType, Action? onClickCallback = null) : GameEvent
{
    /// <summary>The name of the portrait on the indicator at the edge of the screen. Empty for no portrait.</summary>
    public string picture { get; init; } = "";

    /// <summary>The text on the indicator at the edge of the screen. It can contain icons.</summary>
    public string iconText { get; init; } = "";

    /// <summary>A sign above <see cref="target"/>. The indicator at the edge of the screen is hidden while this sign is completely visible.</summary>
    public SceneObject? sign { get; init; }

    /// <summary>The normal position of the sign. The sign moves down if the top bar would cover it.</summary>
    public Vector2 signPosition { get; init; }

    /// <summary>How many metres the sign hangs above the object.</summary>
    public float signHeight { get; init; }
}

public record TriggerRemoveNotificationIndicator(SceneObject target) : GameEvent;

public record TriggerCategoryCheckNotifications(string category) : GameEvent;

public record TriggerToastNotification(ToastNotificationData data) : GameEvent;

public record TriggerAskTurnOnNotifications : GameEvent;

public record TriggerPopupAskTurnOnNotifications(bool ignoreValidation = false) : GameEvent;

/// <param name="ignoreValidation">True asks for the rating even if its conditions aren't met.</param>
public record TriggerGameReview(bool ignoreValidation = false) : GameEvent;

public record OnGameReview : GameEvent;

public record TriggerSurvey(SurveyData data) : GameEvent;

/// <summary>Sent when the player has answered whether an important item may be sold or used up.</summary>
public record OnImportantItemConfirmation(bool accepted) : GameEvent;

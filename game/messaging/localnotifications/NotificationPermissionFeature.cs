namespace Vantor;

/// <summary>Adds the popup that asks whether the game may show system notifications.</summary>
public sealed class NotificationPermissionFeature : IFeature
{
    const int QueueOrder = 80;

    public void AddTo(World world) =>
        ScenePages.AddPage(world, new(LocalNotificationController.POPUP_ASK_TURN_ON_NOTIFICATIONS, PopupAskTurnOnNotifications.Build)
        {
            IsPopup = true,
            QueueSettings = (QueuedPageKind.Unsolicited, QueueOrder),
        });
}

namespace Vantor;

/// <summary>The bell that rings when something is ready, and the question whether it may.</summary>
public sealed class BellFeature : IFeature
{
    const int AfterTheNews = 80;

    public void AddTo(World world) =>
        ScenePages.Add(world, new(LocalNotificationController.POPUP_ASK_TURN_ON_NOTIFICATIONS, PopupAskTurnOnNotifications.Build) { IsPopup = true, Queue = (QueueKind.Unasked, AfterTheNews) });
}

using static Vantor.LocalNotificationType;

namespace Vantor;

/// <summary>Schedules the system notification that tells the player when all presses of the scrapyard are finished.</summary>
public sealed class DismantleFullWalletLocalNotification() : LocalNotificationTriggerComponent(
    EndpointType.GetDismantleInfo, EndpointType.PostDismantleAdd, EndpointType.GetDismantleCollectItem, EndpointType.PostDismantleItemHurryUp)
{
    /// <summary>When the last press finishes its item; null if all presses are empty.</summary>
    static DateTime? LastEndTime => GameData.Scrapyard.playerDismantle?.itemDismantle?.slots
        .Where(static slot => slot.HasItem()).Max(static slot => slot.endTime);

    /// <summary>Schedules the notification for the time when the last press finishes. Cancels it if no press is working.</summary>
    protected override void CheckActiveNotification()
    {
        if (LastEndTime is { } endTime && endTime > ServerNow)
            SendNotification(LocalNotificationFactory.DismantleFullWalletNotification(endTime));
        else
            CancelNotification(DISMANTLE_FULL_WALLET, id: "");
    }
}

public static class DismantleNotificationExtensions
{
    extension(LocalNotificationFactory)
    {
        public static LocalNotificationSettings DismantleFullWalletNotification(DateTime dismantlingEndTime) =>
            LocalNotificationFactory.CreateNotification(DISMANTLE_FULL_WALLET, "",
                LocalNotificationFactory.ToLocalTime(dismantlingEndTime), "dismantle_notification");
    }
}

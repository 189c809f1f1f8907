using static Vantor.LocalNotificationType;

namespace Vantor;

/// <summary>Schedules the system notification that tells the player when all presses of the scrapyard are finished.</summary>
public sealed class DismantleFullWalletLocalNotification() : LocalNotificationTriggerComponent(
    EndpointType.GetDismantleInfo, EndpointType.PostDismantleAdd, EndpointType.GetDismantleCollectItem, EndpointType.PostDismantleItemHurryUp)
{
    /// <summary>Schedules a notification for the time when the last press finishes and all bins are full. Cancels it if no press is working.</summary>
    protected override void CheckActiveNotification()
    {
        var presses = GameData.Scrapyard.playerDismantle?.itemDismantle;
        var lastEndTime = presses?.slots.Where(static slot => slot.HasItem()).Max(static slot => slot.endTime);
        if (lastEndTime > ServerNow)
            SendNotification(LocalNotificationFactory.DismantleFullWalletNotification(lastEndTime.Value));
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

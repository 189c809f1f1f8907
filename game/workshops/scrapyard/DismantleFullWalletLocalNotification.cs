using static Vantor.LocalNotificationType;

namespace Vantor;

/// <summary>Schedules the system notification that tells the player when all presses of the scrapyard are finished.</summary>
public sealed class DismantleFullWalletLocalNotification() : LocalNotificationTriggerComponent(
    EndpointType.GetDismantleInfo, EndpointType.PostDismantleAdd, EndpointType.GetDismantleCollectItem, EndpointType.PostDismantleItemHurryUp)
{
    protected override void CheckActiveNotification()
    {
        var end = GameData.Get<RuntimeDismantleScriptable>().Data.playerDismantle?.itemDismantle
            ?.slots.Where(static slot => slot.HasItem()).Max(static slot => slot.endTime);
        if (end > ServerNow)
            SendNotification(LocalNotificationFactory.DismantleFullWalletNotification(end.Value));
        else
            CancelNotification(DISMANTLE_FULL_WALLET, "");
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

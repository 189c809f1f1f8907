using static Vantor.LocalNotificationType;

namespace Vantor;

/// <summary>Schedules the notification for the next buyer in the pawnshop.</summary>
public sealed class PawnshopNextOfferLocalNotification() : LocalNotificationTriggerComponent(
    EndpointType.GetPawnshopInfo, EndpointType.PostPawnshopAddItem, EndpointType.PostPawnshopRemoveItem,
    EndpointType.PostPawnshopAcceptOffer, EndpointType.PostPawnshopUpdate, EndpointType.PostPawnshopHurryUpOffer)
{
    protected override void CheckActiveNotification()
    {
        if (DataContainers.Get<RuntimePawnshopScriptable>().Data.playerPawnshop?.pawnshopSlots is not { } slots)
            return;
        // cancels notifications for slots that no longer exist. A rented slot disappears together with its item if the rent has ended
        foreach (var notification in notificationData.GetAllLocalNotifications(false))
            if (notification.localNotificationSettings is { notificationType: PAWNSHOP_NEW_OFFER, id: var id }
                && !Array.Exists(slots, slot => $"{slot.slotNumber}" == id))
                CancelNotification(PAWNSHOP_NEW_OFFER, id);
        foreach (var slot in slots)
            if (slot.offer?.endTime > ServerNow)
                SendNotification(LocalNotificationFactory.PanwhshopNewOfferNotification(slot));
            else
                CancelNotification(PAWNSHOP_NEW_OFFER, $"{slot.slotNumber}");
    }
}

public static class PawnshopNotificationExtensions
{
    extension(LocalNotificationFactory)
    {
        public static LocalNotificationSettings PanwhshopNewOfferNotification(PawnShopSlotData slot) =>
            LocalNotificationFactory.CreateItemNotification(PAWNSHOP_NEW_OFFER, $"{slot.slotNumber}", slot.offer?.endTime, slot.item, "pawnshop");
    }
}

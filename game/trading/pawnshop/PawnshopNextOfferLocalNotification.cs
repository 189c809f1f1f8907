using static Vantor.LocalNotificationType;

namespace Vantor;

/// <summary>Schedules the notification for the next buyer in the pawnshop.</summary>
public sealed class PawnshopNextOfferLocalNotification() : LocalNotificationTriggerComponent(
    EndpointType.GetPawnshopInfo, EndpointType.PostPawnshopAddItem, EndpointType.PostPawnshopRemoveItem,
    EndpointType.PostPawnshopAcceptOffer, EndpointType.PostPawnshopUpdate, EndpointType.PostPawnshopHurryUpOffer)
{
    protected override void CheckActiveNotification()
    {
        if (GameData.Pawnshop.playerPawnshop?.pawnshopSlots is not { } slots)
            return;

        var slotsWithOffer = Array.FindAll(slots, static slot => slot.offer?.endTime > ServerNow);

        // cancels the notifications for all other slots. Some of these may no longer exist, because a rented slot disappears when its rent has ended
        foreach (var notification in notificationData.GetAllLocalNotifications())
            if (notification.localNotificationSettings is { notificationType: PAWNSHOP_NEW_OFFER, id: var id }
                && !Array.Exists(slotsWithOffer, slot => $"{slot.slotNumber}" == id))
                CancelNotification(PAWNSHOP_NEW_OFFER, id);
        foreach (var slot in slotsWithOffer)
            SendNotification(LocalNotificationFactory.PanwhshopNewOfferNotification(slot));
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

using static Vantor.LocalNotificationType;

namespace Vantor;

/// <summary>Schedules the notification for the next buyer in the pawnshop.</summary>
public sealed class PawnshopNextOfferLocalNotification() : LocalNotificationTriggerComponent(
    EndpointType.GetPawnshopInfo, EndpointType.PostPawnshopAddItem, EndpointType.PostPawnshopRemoveItem,
    EndpointType.PostPawnshopAcceptOffer, EndpointType.PostPawnshopUpdate, EndpointType.PostPawnshopHurryUpOffer)
{
    /// <summary>Schedules a notification for each slot to which another buyer will come, and cancels the notifications for all other slots.</summary>
    protected override void CheckActiveNotification()
    {
        if (GameData.Pawnshop.playerPawnshop?.pawnshopSlots is not { } slots)
            return;

        // the next buyer comes at the end time of the slot's current offer
        var slotsWithNextBuyer = Array.FindAll(slots, static slot => slot.offer?.endTime > ServerNow);
        CancelNotificationsExceptFor(slotsWithNextBuyer);
        foreach (var slot in slotsWithNextBuyer)
            SendNotification(LocalNotificationFactory.PanwhshopNewOfferNotification(slot));
    }

    /// <summary>Cancels the notifications for all other slots, including slots that no longer exist because their rent has ended.</summary>
    void CancelNotificationsExceptFor(PawnShopSlotData[] slotsToKeep)
    {
        foreach (var notification in notificationData.GetAllLocalNotifications())
        {
            var settings = notification.localNotificationSettings;
            if (settings.notificationType != PAWNSHOP_NEW_OFFER)
                continue;

            // the id of such a notification is the number of its slot
            var isKept = Array.Exists(slotsToKeep, slot => $"{slot.slotNumber}" == settings.id);
            if (!isKept)
                CancelNotification(PAWNSHOP_NEW_OFFER, settings.id);
        }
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

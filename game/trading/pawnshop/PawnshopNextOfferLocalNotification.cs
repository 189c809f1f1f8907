using static Vantor.LocalNotificationType;

namespace Vantor;

/// <summary>Schedules the notification for the next buyer in the pawnshop.</summary>
public sealed class PawnshopNextOfferLocalNotification() : LocalNotificationTriggerComponent(
    EndpointType.GetPawnshopInfo, EndpointType.PostPawnshopAddItem, EndpointType.PostPawnshopRemoveItem,
    EndpointType.PostPawnshopAcceptOffer, EndpointType.PostPawnshopUpdate, EndpointType.PostPawnshopHurryUpOffer)
{
    protected override void CheckActiveNotification()
    {
        foreach (var slot in DataContainers.Get<RuntimePawnshopScriptable>().Data.playerPawnshop?.pawnshopSlots ?? [])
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

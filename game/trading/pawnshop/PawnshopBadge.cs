namespace Vantor;

public sealed class PawnshopBadge : BuildingBadge
{
    public override string BuildingIdPrefix => "pawnshop";

    public override EndpointType BuildingDataEndpoint => EndpointType.GetPawnshopInfo;

    public override void AddBadgeVisibilityChecks(SceneObject badgePanel) => badgePanel.Add<PawnshopHasOfferNotificationComponent>(static badge =>
    {
        badge.notificationIndicatorType = NotificationIndicatorType.PAWNSHOP_OFFER;
        badge.smallBadgeIcon = "person_white";
    });
}

/// <summary>Badge with the number of buyers in the pawnshop whom the player hasn't seen yet.</summary>
public class PawnshopHasOfferNotificationComponent : BuildingBaseNotificationComponent
{
    /// <summary>Updates the badge's number and picture. Returns whether the badge must be visible.</summary>
    public override bool CheckActiveNotification()
    {
        ScheduleNextUpdate();

        badgeNumber = 0;
        foreach (var slot in GameData.Pawnshop.Slots)
        {
            if (!HasUnseenBuyer(slot))
                continue;

            // the large badge shows the first of these buyers
            if (badgeNumber == 0)
                largeBadgePicture = GetBuyerPictureName(slot.offer!);
            badgeNumber++;
        }

        return badgeNumber > 0;
    }

    /// <summary>Lets the pawnshop load again when the next buyer comes or leaves. This also updates the badge.</summary>
    void ScheduleNextUpdate()
    {
        badge.CancelScheduledReload();
        foreach (var slot in GameData.Pawnshop.Slots)
        {
            var buyerChangeTime = slot.HasItem ? slot.offer?.endTime : null;
            if (buyerChangeTime is not null)
                badge.ScheduleReload(buyerChangeTime);
        }
    }

    /// <summary>Returns whether a buyer is waiting at the slot whom the player hasn't seen yet.</summary>
    static bool HasUnseenBuyer(PawnShopSlotData slot)
    {
        if (!slot.HasItem || slot.offer is not { HasBuyer: true } offer)
            return false;

        var seenOffers = GameData.Get<RuntimeOneTimeNotificationsScriptable>().Data;
        return seenOffers.HasNewDeal(slot.slotNumber, offer.offerId);
    }

    static string GetBuyerPictureName(PawnshopOfferData offer)
    {
        var buyer = GameData.Get<SettingsPawnshopScriptable>().GetCharacterByIndex(offer.character);
        return $"character_{buyer}-neutral-icon".ToLowerInvariant();
    }
}

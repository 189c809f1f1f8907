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
    /// <summary>Counts the buyers whom the player hasn't seen yet. Also lets the pawnshop load again when the next buyer comes or leaves.</summary>
    public override bool CheckActiveNotification()
    {
        badge.CancelScheduledReload();
        badgeNumber = 0;
        var seenOffers = GameData.Get<RuntimeOneTimeNotificationsScriptable>().Data;
        foreach (var slot in GameData.Pawnshop.Slots)
        {
            if (!slot.HasItem || slot.offer is not { } offer)
                continue;

            // the time when the buyer leaves, or the next one comes
            if (offer.endTime is { } endTime)
                badge.ScheduleReload(endTime);

            var isNewBuyer = offer.HasBuyer && seenOffers.HasNewDeal(slot.slotNumber, offer.offerId);
            if (!isNewBuyer)
                continue;

            // the large badge shows the first of the new buyers
            if (badgeNumber == 0)
                largeBadgePicture = GetBuyerPictureName(offer);
            badgeNumber++;
        }

        return badgeNumber > 0;
    }

    static string GetBuyerPictureName(PawnshopOfferData offer)
    {
        var buyer = GameData.Get<SettingsPawnshopScriptable>().GetCharacterByIndex(offer.character);
        return $"character_{buyer}-neutral-icon".ToLowerInvariant();
    }
}

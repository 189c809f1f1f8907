namespace Vantor;

public sealed class PawnshopBadge : BuildingBadge
{
    public override string BuildingIdPrefix => "pawnshop";

    public override EndpointType BuildingDataEndpoint => EndpointType.GetPawnshopInfo;

    public override void AddBadgeVisibilityChecks(SceneObject badgePanel) => badgePanel.Add<PawnshopHasOfferNotificationComponent>(static badge =>
        (badge.notificationIndicatorType, badge.smallBadgeIcon) = (NotificationIndicatorType.PAWNSHOP_OFFER, "person_white"));
}

/// <summary>Badge with the number of buyers in the pawnshop whom the player hasn't seen yet.</summary>
public class PawnshopHasOfferNotificationComponent : BuildingBaseNotificationComponent
{
    public override bool CheckActiveNotification()
    {
        badge.buildingLoadAgain?.SetReloadEndpointDate(null);
        badgeNumber = 0;
        var seen = GameData.Get<RuntimeOneTimeNotificationsScriptable>().Data;
        foreach (var slot in GameData.Pawnshop.playerPawnshop?.pawnshopSlots ?? [])
            if (slot is { HasItem: true, offer: { } offer })
            {
                if (offer.endTime is { } end)
                    badge.buildingLoadAgain?.SetReloadEndpointDate(end);
                if (!offer.HasBuyer || !seen.HasNewDeal(slot.slotNumber, offer.offerId))
                    continue;
                if (badgeNumber++ == 0)
                    largeBadgePicture = $"character_{GameData.Get<SettingsPawnshopScriptable>().GetCharacterByIndex(offer.character)}-neutral-icon"
                        .ToLowerInvariant();
            }

        return badgeNumber > 0;
    }
}

namespace Vantor;

public sealed class FleaMarketBadge : BuildingBadge
{
    public override string BuildingIdPrefix => "fleamarket";

    public override EndpointType BuildingDataEndpoint => EndpointType.GetFleaMarketFair;

    public override void AddBadgeVisibilityChecks(SceneObject badgePanel)
    {
        badgePanel.Add<FleaMarketNewOfferNotification>(static badge =>
        {
            badge.notificationIndicatorType = NotificationIndicatorType.EXCLAMATION;
            badge.smallBadgeIcon = "stall_white";
        });
        badgePanel.Add<FleaMarketHasItemToAddComponent>();
        badgePanel.Add<FleaMarketHasCompletedOfferComponent>(static badge => badge.smallBadgeIcon = "stall_white");
        badgePanel.Add<FleaMarketHasWaitingNewOffersComponent>(static badge => badge.smallBadgeIcon = "time_white");
    }
}

/// <summary>Badge with the number of flea market offers that the player hasn't seen yet.</summary>
public class FleaMarketNewOfferNotification : BuildingBaseNotificationComponent
{
    public override bool CheckActiveNotification()
    {
        // removes the old date first, because SetReloadEndpointDate keeps the earlier one of two dates
        badge.buildingLoadAgain?.SetReloadEndpointDate(null);
        if (GameData.FleaMarket.playerFleaMarketData is not { } market)
            return false;

        badge.buildingLoadAgain?.SetReloadEndpointDate(market.nextResetAt);
        var seenOfferIds = GameData.Get<RuntimeOneTimeNotificationsScriptable>().Data.fleaMarketOffers;
        badgeNumber = market.slots.Count(slot => slot.IsOpen && !seenOfferIds.Contains(slot.offerId));
        largeBadgePicture = "fleamarket";
        return badgeNumber > 0;
    }
}

/// <summary>Badge with the number of the player's items that the flea market asks for.</summary>
public class FleaMarketHasItemToAddComponent : BuildingBaseNotificationComponent
{
    public override bool CheckActiveNotification()
    {
        badgeNumber = NotificationHelper.FleaMarketGetAmountItemsToAdd();
        return badgeNumber > 0;
    }
}

/// <summary>Badge with the number of open flea market offers. If the player hasn't seen some of them yet, another badge is shown instead.</summary>
public class FleaMarketHasCompletedOfferComponent : BuildingBaseNotificationComponent
{
    public override bool CheckActiveNotification()
    {
        badgeNumber = GameData.FleaMarket.playerFleaMarketData?.slots.Count(static slot => slot.IsOpen) ?? 0;
        return NotificationHelper.FleaMarketCompletedOffer();
    }
}

/// <summary>Badge with the hours until the flea market has new offers.</summary>
public class FleaMarketHasWaitingNewOffersComponent : BuildingBaseNotificationComponent
{
    public override bool CheckActiveNotification()
    {
        if (!GameData.FleaMarket.FleaMarketIsClosed)
            return false;

        var newOffersDate = GameData.FleaMarket.playerFleaMarketData!.nextResetAt;
        if (newOffersDate <= Now)
            return false;

        ShowHoursLeft(newOffersDate);
        return true;
    }
}

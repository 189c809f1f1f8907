namespace Vantor;

public sealed class FleaMarketBadge : BuildingBadge
{
    public override string BuildingIdPrefix => "fleamarket";

    public override EndpointType BuildingDataEndpoint => EndpointType.GetFleaMarketFair;

    /// <summary>Adds the reasons for a badge. The badge shows the first one that applies.</summary>
    public override void AddBadgeVisibilityChecks(SceneObject badgePanel)
    {
        // offers that the player hasn't seen yet
        badgePanel.Add<FleaMarketNewOfferNotification>(static badge =>
        {
            badge.notificationIndicatorType = NotificationIndicatorType.EXCLAMATION;
            badge.smallBadgeIcon = "stall_white";
        });

        // items that the player has and a seller asks for
        badgePanel.Add<FleaMarketHasItemToAddComponent>();

        // offers that the player has seen, but not accepted yet
        badgePanel.Add<FleaMarketHasCompletedOfferComponent>(static badge => badge.smallBadgeIcon = "stall_white");

        // hours until there are new offers
        badgePanel.Add<FleaMarketHasWaitingNewOffersComponent>(static badge => badge.smallBadgeIcon = "time_white");
    }
}

/// <summary>Badge with the number of flea market offers that the player hasn't seen yet.</summary>
public class FleaMarketNewOfferNotification : BuildingBaseNotificationComponent
{
    /// <summary>Updates the badge's number and picture. Returns whether the badge must be visible.</summary>
    public override bool CheckActiveNotification()
    {
        // the badge is updated again when the flea market gets new offers
        var market = GameData.FleaMarket.playerFleaMarketData;
        badge.ReplaceScheduledReload(market?.nextResetAt);
        if (market is null)
            return false;

        badgeNumber = CountUnseenOffers(market);
        largeBadgePicture = "fleamarket";
        return badgeNumber > 0;
    }

    static int CountUnseenOffers(FleaMarketData market)
    {
        var seenOfferIds = GameData.Get<RuntimeOneTimeNotificationsScriptable>().Data.fleaMarketOffers;
        return market.slots.Count(slot => slot.IsOpen && !seenOfferIds.Contains(slot.offerId));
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
    /// <summary>Returns whether no stall has an offer left, so that the player must wait. The badge then shows how many hours are left.</summary>
    public override bool CheckActiveNotification()
    {
        if (!GameData.FleaMarket.FleaMarketIsClosed)
            return false;

        var newOffersDate = GameData.FleaMarket.playerFleaMarketData!.nextResetAt;
        var mustWait = newOffersDate > Now;
        if (mustWait)
            ShowHoursLeft(newOffersDate);
        return mustWait;
    }
}

namespace Vantor;

public sealed class FleaMarketBadge : BuildingBadge
{
    public override string BuildingIdPrefix => "fleamarket";

    public override EndpointType BuildingDataEndpoint => EndpointType.GetFleaMarketFair;

    public override void AddBadgeVisibilityChecks(SceneObject badgePanel)
    {
        badgePanel.Add<FleaMarketNewOfferNotification>(static badge =>
            (badge.notificationIndicatorType, badge.smallBadgeIcon) = (NotificationIndicatorType.EXCLAMATION, "stall_white"));
        badgePanel.Add<FleaMarketHasItemToAddComponent>();
        badgePanel.Add<FleaMarketHasCompletedOfferComponent>(static badge => badge.smallBadgeIcon = "stall_white");
        badgePanel.Add<FleaMarketHasWaitingNewOffersComponent>(static badge => badge.smallBadgeIcon = "time_white");
    }
}

public abstract class FleaMarketBadgeCheck : BuildingBaseNotificationComponent
{
    protected static RuntimeFleaMarketData Market => GameData.Get<RuntimeFleaMarketScriptable>().Data;
}

/// <summary>Badge with the number of flea market offers that the player hasn't seen yet.</summary>
public class FleaMarketNewOfferNotification : FleaMarketBadgeCheck
{
    public override bool CheckActiveNotification()
    {
        badge.buildingLoadAgain?.SetReloadEndpointDate(null);
        if (Market.playerFleaMarketData is not { } market)
            return false;

        badge.buildingLoadAgain?.SetReloadEndpointDate(market.nextResetAt);
        var seen = GameData.Get<RuntimeOneTimeNotificationsScriptable>().Data.fleaMarketOffers;
        badgeNumber = market.slots.Count(slot => slot.IsOpen && !seen.Contains(slot.offerId));
        largeBadgePicture = "fleamarket";
        return badgeNumber > 0;
    }
}

/// <summary>Badge with the number of the player's items that the flea market asks for.</summary>
public class FleaMarketHasItemToAddComponent : FleaMarketBadgeCheck
{
    public override bool CheckActiveNotification()
    {
        badgeNumber = NotificationHelper.FleaMarketGetAmountItemsToAdd();
        return badgeNumber > 0;
    }
}

/// <summary>Badge with the number of open flea market offers. If the player hasn't seen some of them yet, another badge is shown instead.</summary>
public class FleaMarketHasCompletedOfferComponent : FleaMarketBadgeCheck
{
    public override bool CheckActiveNotification()
    {
        badgeNumber = Market.playerFleaMarketData?.slots.Count(static slot => slot.IsOpen) ?? 0;
        return NotificationHelper.FleaMarketCompletedOffer();
    }
}

/// <summary>Badge with the hours until the flea market has new offers.</summary>
public class FleaMarketHasWaitingNewOffersComponent : FleaMarketBadgeCheck
{
    public override bool CheckActiveNotification()
    {
        if (!Market.FleaMarketIsClosed || Market.playerFleaMarketData!.nextResetAt is var reset && reset <= Now)
            return false;
        ShowHoursLeft(reset);
        return true;
    }
}

namespace Vantor;

public sealed class FleaMarketBadge : BuildingBadge
{
    public override string Building => "fleamarket";

    public override EndpointType Reload => EndpointType.GetFleaMarketFair;

    public override void AddTests(SceneObject panel)
    {
        panel.Add<FleaMarketNewOfferNotification>(static test => (test.notificationIndicatorType, test.icon) = (NotificationIndicatorType.EXCLAMATION, "stall_white"));
        panel.Add<FleaMarketHasItemToAddComponent>();
        panel.Add<FleaMarketHasCompletedOfferComponent>(static test => test.icon = "stall_white");
        panel.Add<FleaMarketHasWaitingNewOffersComponent>(static test => test.icon = "time_white");
    }
}

public abstract class FleaMarketTest : BuildingBaseNotificationComponent
{
    protected static RuntimeFleaMarketData Market => Containers.Get<RuntimeFleaMarketScriptable>().Data;
}

/// <summary>Badge with the number of flea market offers that the player hasn't seen yet.</summary>
public class FleaMarketNewOfferNotification : FleaMarketTest
{
    public override bool CheckActiveNotification()
    {
        badge.buildingLoadAgain?.SetReloadEndpointDate(null);
        if (Market.playerFleaMarketData is not { } market)
            return false;
        badge.buildingLoadAgain?.SetReloadEndpointDate(market.nextResetAt);
        var seen = Containers.Get<RuntimeOneTimeNotificationsScriptable>().Data.fleaMarketOffers;
        (amount, thing) = (market.slots.Count(slot => slot.IsOpen && !seen.Contains(slot.offerId)), "fleamarket");
        return amount > 0;
    }
}

/// <summary>Badge with the number of the player's items that the flea market asks for.</summary>
public class FleaMarketHasItemToAddComponent : FleaMarketTest
{
    public override bool CheckActiveNotification()
    {
        amount = NotificationHelper.FleaMarketGetAmountItemsToAdd();
        return amount > 0;
    }
}

/// <summary>Badge with the number of open flea market offers, once the player has seen them all.</summary>
public class FleaMarketHasCompletedOfferComponent : FleaMarketTest
{
    public override bool CheckActiveNotification()
    {
        amount = Market.playerFleaMarketData?.slots.Count(static slot => slot.IsOpen) ?? 0;
        return NotificationHelper.FleaMarketCompletedOffer();
    }
}

/// <summary>Badge with the hours until the flea market has new offers.</summary>
public class FleaMarketHasWaitingNewOffersComponent : FleaMarketTest
{
    public override bool CheckActiveNotification()
    {
        if (!Market.FleaMarketIsClosed || Market.playerFleaMarketData!.nextResetAt is var reset && reset <= Now)
            return false;
        CountHours(reset);
        return true;
    }
}

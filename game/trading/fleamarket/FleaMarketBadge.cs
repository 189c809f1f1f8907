namespace Vantor;

public sealed class FleaMarketBadge : BuildingBadge
{
    public override string Building => "fleamarket";

    public override EndpointType Reload => EndpointType.GetFleaMarketFair;

    public override void AddTests(SceneObject panel) => panel.Add<FleaMarketNewOfferNotification>(static test => test.notificationIndicatorType = NotificationIndicatorType.EXCLAMATION);
}

/// <summary>Somebody at the stalls has something that the player hasn't seen.</summary>
public class FleaMarketNewOfferNotification : BuildingBaseNotificationComponent
{
    public override bool CheckActiveNotification()
    {
        var market = Containers.Get<RuntimeFleaMarketScriptable>().Data;
        badge.buildingLoadAgain?.SetReloadEndpointDate(null);
        if (market.playerFleaMarketData is null)
            return false;
        badge.buildingLoadAgain?.SetReloadEndpointDate(market.playerFleaMarketData.nextResetAt);
        var seen = Containers.Get<RuntimeOneTimeNotificationsScriptable>().Data.fleaMarketOffers;
        (amount, thing) = (market.GetOpenSlots().Count(slot => !seen.Contains(slot.offerId)), "fleamarket");
        return amount > 0;
    }
}

using static Vantor.LocalNotificationType;

namespace Vantor;

/// <summary>Schedules the notification for new offers at the flea market.</summary>
public sealed class FleaMarketNewOffersLocalNotification() : LocalNotificationTriggerComponent(
    EndpointType.GetFleaMarketFair, EndpointType.PostFleaMarketResetOffers, EndpointType.PostAdResetFleaMarketOffers)
{
    protected override void CheckActiveNotification()
    {
        if (GameData.FleaMarket.playerFleaMarketData is { } market)
            SendNotification(LocalNotificationFactory.FleaMarketnNewOffersNotification(market));
    }
}

public static class FleaMarketNotificationExtensions
{
    extension(LocalNotificationFactory)
    {
        public static LocalNotificationSettings FleaMarketnNewOffersNotification(FleaMarketData market) =>
            LocalNotificationFactory.CreateNotification(FLEA_MARKET_NEW_OFFERS, market.playerBuildingId,
                LocalNotificationFactory.ToLocalTime(market.nextResetAt), "flea_market_notification");
    }
}

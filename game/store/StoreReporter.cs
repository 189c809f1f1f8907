using Vantor.Analytics.List;

namespace Vantor.Analytics;

/// <summary>Sends analytics events about ads and purchases with real money.</summary>
public sealed class StoreReporter : AnalyticsReporter
{
    /// <summary>The products with an analytics event of their own, and the names that this event uses for them.</summary>
    static readonly Dictionary<string, string> importantProducts = new()
    {
        ["car_bucket"] = "carbucket",
        ["starter_bundle"] = "starterpack",
        ["season_pass_premium"] = "seasonpass",
    };

    int adsOpenedCounter;

    protected override void SubscribeToEvents()
    {
        AddEventReport<OnShowAdStart>(OnShowAdStart);
        AddEventReport<OnShowAdEnd>(OnShowAdEnd);
        AddEventReport<OnBoughtIAP>(OnBoughtIAP);
    }

    void OnShowAdStart(OnShowAdStart ad) => Report(AdsOpened.GetAnalytics(ad.adType, ad.adLocation, ++adsOpenedCounter), AnalyticsScope.OTHER);

    void OnShowAdEnd(OnShowAdEnd ad) => Report(AdsClosed.GetAnalytics(ad.adType, ad.adLocation, adsOpenedCounter), AnalyticsScope.OTHER);

    static void OnBoughtIAP(OnBoughtIAP purchase)
    {
        if (!purchase.successful || purchase.product is null)
            return;

        // this event is sent for all products, and a second one for the most important ones
        Send(new TriggerIAPAnalytics(purchase.product, purchase.gameProductID));
        if (importantProducts.TryGetValue(purchase.productID, out var nameInEvent))
            Report(IAPBought_NoParameter.GetAnalytics(nameInEvent));
    }
}

using Vantor.Analytics.List;

namespace Vantor.Analytics;

/// <summary>Sends analytics events about ads and purchases with real money.</summary>
public sealed class StoreReporter : AnalyticsReporter
{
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
        if (purchase is not { successful: true, product: { } product })
            return;

        Send(new TriggerIAPAnalytics(product, purchase.gameProductID));
        if (importantProducts.TryGetValue(purchase.productID, out var name))
            Report(IAPBought_NoParameter.GetAnalytics(name));
    }
}

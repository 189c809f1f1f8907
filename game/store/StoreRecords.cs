using Vantor.Ads;

namespace Vantor.Analytics.List;

/// <summary>Analytics event for a purchase with real money.</summary>
public static class KdIAP
{
    public const string ANALYTIC_NAME = "kd_iap_purchase";

    public static AnalyticsData GetAnalytics(StoreProduct product, bool isValid, bool isRestored, bool isTest, string extraInfo) =>
        new(ANALYTIC_NAME, new AnalyticsParameters()
            .With("store_transaction_id", product.transactionID ?? "")
            .With("kd_sku_id", product.id)
            .With("currency", product.isoCurrencyCode)
            .With("price", product.localizedPrice)
            .With("is_valid", isValid)
            .With("is_restored", isRestored)
            .With("extra_info", extraInfo)
            .With("test", isTest));
}

/// <summary>Analytics event for a watched ad and its revenue.</summary>
public static class KdAdsMonetization
{
    public const string ANALYTIC_NAME = "kd_ad_monetization";

    public static string GetAdTypeString(AdType type) => type switch
    {
        AdType.OFFER_WALL => "offer_wall",
        AdType.BANNER => "banner",
        AdType.VIDEO => "rewarded",
        _ => "interstitial",
    };

    public static AnalyticsData GetAnalytics(AdType type, string adLocation, AdInfo ad, string impressionId)
    {
        var data = new AnalyticsParameters()
            .With("ad_type", GetAdTypeString(type))
            .With("ad_location_name", adLocation)
            .With("ad_mediation", ad.AdPlatform)
            .With("ad_network", ad.NetworkName)
            .With("kd_impression_id", impressionId)
            .With("currency", ad.Currency)
            .With("revenue", ad.Revenue);
        if (ad.ECPM > 0)
            data.With("ecpm", ad.ECPM);
        if (!string.IsNullOrWhiteSpace(ad.MetaMediation))
            data.With("ad_meta_mediation", ad.MetaMediation);
        return new(ANALYTIC_NAME, data);
    }
}

/// <summary>Analytics event for every tenth watched ad, up to the hundredth.</summary>
public static class AdsImpressionTEN
{
    public const string ANALYTIC_ADS_IMPRESSIONS = "ads_impressions_";

    public static AnalyticsData GetAnalytics(int impressions) => new(ANALYTIC_ADS_IMPRESSIONS + impressions.ToString(CultureInfo.InvariantCulture));
}

/// <summary>Analytics event for the start of an ad.</summary>
public static class AdsOpened
{
    public const string ANALYTIC_NAME = "ads_opened_event";

    public static AnalyticsData GetAnalytics(AdType type, string adLocation, int number) => new(ANALYTIC_NAME, GetParameters(type, adLocation, number));

    /// <param name="number">The number of the ad, counted since the start of the game. The events for its start and its end have the same number.</param>
    internal static AnalyticsParameters GetParameters(AdType type, string adLocation, int number) => new AnalyticsParameters()
        .With("tadtype", KdAdsMonetization.GetAdTypeString(type))
        .With("tadlocation", adLocation)
        .With("kd_sequential_number", number);
}

/// <summary>Analytics event for the end of an ad.</summary>
public static class AdsClosed
{
    public const string ANALYTIC_NAME = "ads_closed_event";

    public static AnalyticsData GetAnalytics(AdType type, string adLocation, int number) =>
        new(ANALYTIC_NAME, AdsOpened.GetParameters(type, adLocation, number));
}

/// <summary>Analytics event without parameters for purchases of a few important products.</summary>
public static class IAPBought_NoParameter
{
    public static AnalyticsData GetAnalytics(string shortName) => new("iap_bought_" + shortName);
}

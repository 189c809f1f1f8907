using Vantor.Ads;
using Vantor.Analytics.List;
using Vantor.Analytics.UserProperties;

namespace Vantor.Analytics;

/// <summary>Sends analytics events to the services for which they are intended. Events wait until the player's properties were sent.</summary>
public class AnalyticsManager : Component
{
    /// <summary>Every tenth ad is reported by an event of its own, up to the hundredth.</summary>
    const int ImpressionInterval = 10, LastReportedImpression = 100;

    const string LocationOfAllBanners = "banner";

    public BaseAnalyticsProvider[] analyticsProviders = [];
    public HvIAPValidator iapValidator = null!;
    public AnalyticsPropertiesController analyticsPropertiesController = null!;
    public UserPropertiesManager userProperties = null!;

    readonly Listeners listeners = new();
    readonly Queue<TriggerAnalytics> waitingEvents = new();

    /// <summary>The places of the last ads, for each type of ad.</summary>
    string lastRewardedLocation = "", lastInterstitialLocation = "", lastBannerLocation = "";
    bool isQuitting;

    protected override void OnEnabled() => listeners
        .Add<TriggerShowAd>(TrackShownAd)
        .Add<OnAdRevenuePaid>(paid => ImpressionSuccessEvent(paid.Type, paid.Ad).Forget())
        .Add<TriggerAnalytics>(DispatchAnalytics)
        .Add<TriggerIAPAnalytics>(purchase => DispatchIAPAnalytics(purchase).Forget());

    protected override void OnDisabled() => listeners.RemoveAll();

    protected override void OnStep()
    {
        if (waitingEvents.Count > 0 && userProperties.IsInitialized())
            SendWaitingEvents();
    }

    /// <summary>Sends the waiting events, so that even a session of a few seconds is recorded.</summary>
    protected override void OnQuit()
    {
        isQuitting = true;
        SendWaitingEvents();
    }

    void SendWaitingEvents()
    {
        while (waitingEvents.TryDequeue(out var record))
            SendEvent(record);
    }

    /// <summary>Sends an event, or lets it wait until the services know the player's properties. When the game ends, there is no time to wait.</summary>
    void DispatchAnalytics(TriggerAnalytics record)
    {
        if (isQuitting || userProperties.IsInitialized())
            SendEvent(record);
        else
            waitingEvents.Enqueue(record);
    }

    /// <summary>Sends an event to all services for which it is intended. If one service throws an exception, the remaining ones don't get this event, but later
    /// events are sent as usual.</summary>
    void SendEvent(TriggerAnalytics record)
    {
        var name = record.analyticsData.eventName;
        var data = record.analyticsData.eventData;
        try
        {
            var hasCategory = record.category != AnalyticsCategory.NONE;
            if (hasCategory)
                SendCategorizedEvent(record.scope, record.category, name, data);
            else
                SendCustomEvent(record.scope, name, data);
        }
        catch (Exception failure)
        {
            Log.Exception(failure, $"analytics record {name}");
        }
    }

    /// <summary>Returns the services for which events of this scope are intended.</summary>
    IEnumerable<BaseAnalyticsProvider> GetProviders(AnalyticsScope scope) => analyticsProviders.Where(provider => provider.CanSendEventByScope(scope));

    public void SendCustomEvent(AnalyticsScope scope, string eventId, AnalyticsParameters? data = null)
    {
        foreach (var provider in GetProviders(scope))
            provider.SendCustomEvent(eventId, data);
    }

    public void SendCategorizedEvent(AnalyticsScope scope, AnalyticsCategory category, string eventId, AnalyticsParameters? data)
    {
        foreach (var provider in GetProviders(scope))
            provider.SendCategorizedEvent(category, eventId, data);
    }

    public void SetCustomUserID(AnalyticsScope scope, string userId)
    {
        foreach (var provider in GetProviders(scope))
            provider.SetCustomUserID(userId);
    }

    // --- purchases

    /// <summary>Reports a purchase with real money. If the services don't know the player's ID yet, waits one second first.</summary>
    async Task DispatchIAPAnalytics(TriggerIAPAnalytics purchase)
    {
        if (!userProperties.IsInitialized())
        {
            Log.Warning("A purchase is reported before the analytics services know the player's ID");
            await Wait.Seconds(1);
        }

        await SendIAPEvent(AnalyticsScope.REVENUE_IAP, purchase.product, purchase.gameProductId, purchase.extraAttributes);
    }

    /// <summary>Checks the receipt of a purchase, and reports the purchase to the services. Only genuine purchases count for the player's totals.</summary>
    public async Task SendIAPEvent(AnalyticsScope scope, StoreProduct product, string gameProductId, Dictionary<string, object>? extraAttributes)
    {
        var (isValid, isTest) = await iapValidator.IsIAPReceiptValid(product.id, product.receipt);
        if (isValid)
        {
            analyticsPropertiesController.SetCumulativePurchase();
            analyticsPropertiesController.SetCumulativeRevenue((double)product.localizedPrice);
        }

        var record = KdIAP.GetAnalytics(product, isValid, isRestored: false, isTest, gameProductId);
        foreach (var provider in GetProviders(scope))
        {
            // if one service throws an exception, the others still get the event
            try
            {
                provider.SendIAPEvent(record, product, extraAttributes, isValid);
            }
            catch (Exception failure)
            {
                Log.Exception(failure, $"analytics of a purchase by {provider.GetType().Name}");
            }
        }
    }

    // --- ads

    /// <summary>Remembers where an ad is shown, because the later event about its revenue doesn't say so.</summary>
    void TrackShownAd(TriggerShowAd ad)
    {
        switch (ad.adType)
        {
            case AdType.INTERSTITIAL:
                lastInterstitialLocation = ad.adLocation;
                break;
            case AdType.BANNER:
                lastBannerLocation = LocationOfAllBanners;
                break;
            case AdType.VIDEO:
                lastRewardedLocation = ad.adLocation;
                break;
        }
    }

    public string GetCurrentAdLocationName(AdType type) => type switch
    {
        AdType.BANNER => lastBannerLocation,
        AdType.INTERSTITIAL => lastInterstitialLocation,
        _ => lastRewardedLocation,
    };

    /// <summary>Reports an ad impression that earned money.</summary>
    public async Task ImpressionSuccessEvent(AdType type, AdInfo ad)
    {
        await userProperties.AwaitInitialization();
        var location = GetCurrentAdLocationName(type);
        if (string.IsNullOrWhiteSpace(location))
            Log.Error("An ad is reported without a location, because its button doesn't name one");

        var record = KdAdsMonetization.GetAnalytics(type, location, ad, impressionId: Guid.NewGuid().ToString());
        foreach (var provider in GetProviders(AnalyticsScope.REVENUE_ADS))
            provider.SendSuccessAdImpressionEvent(record, ad);

        // counts the ads that the player has seen, except banners
        if (type != AdType.BANNER)
            analyticsPropertiesController.SetImpressionProperties();
        ReportImpressionCountIfDue();
    }

    /// <summary>Reports the number of ads that the player has seen if it is 10, 20 and so on up to 100.</summary>
    void ReportImpressionCountIfDue()
    {
        var impressions = GameData.Get<RuntimePlayerAnalyticsScriptable>().Data.cumulativeAdsImpressions;
        if (impressions <= LastReportedImpression && impressions % ImpressionInterval == 0)
            SendCustomEvent(AnalyticsScope.REVENUE_ADS, AdsImpressionTEN.GetAnalytics(impressions).eventName);
    }
}

using Vantor.Ads;

namespace Vantor.Analytics;

/// <summary>Sends analytics events to one service.</summary>
public abstract class BaseAnalyticsProvider : Component
{
    public AnalyticsScope consumedScopes;

    protected static PlatformServices Services => World.Current.GetSingleton<PlatformServices>();

    protected static bool HasAcceptedPrivacy => GameData.PlayerConfigs.hasAcceptedPrivacy;

    public bool CanSendEventByScope(AnalyticsScope scope) => consumedScopes.HasFlag(scope);

    public virtual void SendCategorizedEvent(AnalyticsCategory category, string eventId, AnalyticsParameters? data) => SendCustomEvent(eventId, data);

    public virtual void SendCustomEvent(string eventId, AnalyticsParameters? data) { }

    public virtual void SetCustomUserID(string userId) { }

    public virtual void SendIAPEvent(AnalyticsData record, StoreProduct product, Dictionary<string, object>? extraAttributes, bool isValid) { }

    public virtual void SendSuccessAdImpressionEvent(AnalyticsData record, AdInfo ad) { }
}

/// <summary>Sends all analytics events to the service, once the player has agreed.</summary>
public class FirebaseAnalyticsProvider : BaseAnalyticsProvider
{
    protected override void OnStep() => Services.EventAnalytics.SetSendingAllowed(HasAcceptedPrivacy);

    public override void SetCustomUserID(string userId) => Services.EventAnalytics.SetUserId(userId);

    public override void SendCustomEvent(string eventId, AnalyticsParameters? data) => Services.EventAnalytics.LogEvent(eventId, data);

    public override void SendIAPEvent(AnalyticsData record, StoreProduct product, Dictionary<string, object>? extraAttributes, bool isValid) =>
        SendCustomEvent(record.eventName, record.eventData);

    public override void SendSuccessAdImpressionEvent(AnalyticsData record, AdInfo ad)
    {
        SendCustomEvent(record.eventName, record.eventData);

        // sends the ad a second time, under the names that the service itself uses for ads
        SendCustomEvent("ad_impression", new AnalyticsParameters()
            .With("ad_platform", ad.AdPlatform)
            .With("ad_source", ad.NetworkName)
            .With("ad_unit_name", ad.ImpressionId)
            .With("ad_format", record.eventData?["ad_type"])
            .With("value", ad.Revenue)
            .With("currency", ad.Currency));
    }
}

/// <summary>Sends events to the attribution service, which finds out through which advertisement a player came to the game.</summary>
public class SingularAnalyticsProvider : BaseAnalyticsProvider
{
    protected override void OnStep() => Services.Attribution.LimitDataSharing(!HasAcceptedPrivacy);

    public override void SetCustomUserID(string userId) => Services.Attribution.SetCustomUserId(userId);

    public override void SendCustomEvent(string eventId, AnalyticsParameters? data) => Services.Attribution.ReportEvent(eventId, data);

    public override void SendIAPEvent(AnalyticsData record, StoreProduct product, Dictionary<string, object>? extraAttributes, bool isValid)
    {
        SendCustomEvent(record.eventName, record.eventData);
        if (!isValid)
            return;

        var attributes = new Dictionary<string, object>(extraAttributes ?? [])
        {
            ["test"] = record.eventData?["test"] ?? "",
            ["store_transaction_id"] = record.eventData?["store_transaction_id"] ?? "",
        };
        Services.Attribution.ReportPurchase(product, attributes);
    }

    public override void SendSuccessAdImpressionEvent(AnalyticsData record, AdInfo ad)
    {
        SendCustomEvent(record.eventName, record.eventData);
        Services.Attribution.ReportAdRevenue(ad, record.eventData ?? []);
    }
}

/// <summary>Sends purchases to the service, but no other events.</summary>
public class FacebookAnalyticsProvider : BaseAnalyticsProvider
{
    public override void SendIAPEvent(AnalyticsData record, StoreProduct product, Dictionary<string, object>? extraAttributes, bool isValid)
    {
        if (!Services.Social.IsInitialized)
            return;

        var priceText = record.eventData?["price"];
        if (decimal.TryParse(priceText, CultureInfo.InvariantCulture, out var price))
            Services.Social.ReportPurchase(price, record.eventData?["currency"] ?? "", product.id);
    }
}

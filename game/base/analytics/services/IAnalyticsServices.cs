using Vantor.Ads;

namespace Vantor.Analytics;

/// <summary>The service that stores analytics events.</summary>
public interface IEventAnalyticsService
{
    /// <summary>Sets whether events may be sent. They may as soon as the player has accepted the privacy terms. Until then, they stay in memory.</summary>
    void SetSendingAllowed(bool isAllowed);

    void LogEvent(string name, AnalyticsParameters? parameters);

    void SetUserId(string id);

    void SetUserProperties(IReadOnlyDictionary<string, object?> properties);
}

/// <summary>The service that knows which advertisement brought a player to the game.</summary>
public interface IAttributionService
{
    /// <summary>Called for each link with which the game was opened. Null while nothing handles links.</summary>
    Action<OpenedDeepLink>? DeepLinkHandler { get; set; }

    void LimitDataSharing(bool isLimited);

    void SetCustomUserId(string id);

    void SetGlobalProperty(string name, string value);

    void ReportEvent(string name, AnalyticsParameters? attributes);

    void ReportPurchase(StoreProduct product, IReadOnlyDictionary<string, object> attributes);

    /// <param name="impression">Describes this display of the ad, for example with the ad's type and the place in the game where it was shown.</param>
    void ReportAdRevenue(AdInfo ad, AnalyticsParameters impression);
}

/// <summary>A link with which the game was opened.</summary>
/// <param name="isDeferred">True if the link was opened before the installation and is handled at the first start.</param>
public record OpenedDeepLink(string deepLink, string? passthrough, bool isDeferred, IReadOnlyDictionary<string, string> parameters);

/// <summary>Used on computers without analytics services. It stores nothing.</summary>
public sealed class NullAnalyticsService : IEventAnalyticsService, IAttributionService
{
    public Action<OpenedDeepLink>? DeepLinkHandler { get; set; }

    public void SetSendingAllowed(bool isAllowed) { }

    public void LogEvent(string name, AnalyticsParameters? parameters) { }

    public void SetUserId(string id) { }

    public void SetUserProperties(IReadOnlyDictionary<string, object?> properties) { }

    public void LimitDataSharing(bool isLimited) { }

    public void SetCustomUserId(string id) { }

    public void SetGlobalProperty(string name, string value) { }

    public void ReportEvent(string name, AnalyticsParameters? attributes) { }

    public void ReportPurchase(StoreProduct product, IReadOnlyDictionary<string, object> attributes) { }

    public void ReportAdRevenue(AdInfo ad, AnalyticsParameters impression) { }
}

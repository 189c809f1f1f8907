using Vantor.Ads;

namespace Vantor.Analytics;

/// <summary>The service that keeps what is noted of the game.</summary>
public interface IEventAnalyticsService
{
    /// <summary>What the player has answered to the privacy terms. Until he agrees, everything waits in the game's memory.</summary>
    void Allow(bool isAllowed);

    void LogEvent(string name, AnalyticsParameters? parameters);

    void SetUserId(string id);

    void SetUserProperties(IReadOnlyDictionary<string, object?> properties);
}

/// <summary>The service that knows through which advertisement a player came.</summary>
public interface IAttributionService
{
    /// <summary>Told of each link by which the game was opened.</summary>
    Action<ResolvedLink>? LinkResolved { get; set; }

    void LimitDataSharing(bool isLimited);

    void SetCustomUserId(string id);

    void SetGlobalProperty(string name, string value);

    void ReportEvent(string name, AnalyticsParameters? attributes);

    void ReportPurchase(StoreProduct product, IReadOnlyDictionary<string, object> attributes);

    /// <param name="record">Holds placement, type and id of the impression.</param>
    void ReportAdRevenue(AdInfo ad, AnalyticsParameters record);
}

/// <param name="isDeferred">Followed at the first start after an installation.</param>
public record ResolvedLink(string deepLink, string? passthrough, bool isDeferred, IReadOnlyDictionary<string, string> parameters);

/// <summary>For computers without such a service: nothing is kept.</summary>
public sealed class NoAnalyticsService : IEventAnalyticsService, IAttributionService
{
    public Action<ResolvedLink>? LinkResolved { get; set; }

    public void Allow(bool isAllowed) { }

    public void LogEvent(string name, AnalyticsParameters? parameters) { }

    public void SetUserId(string id) { }

    public void SetUserProperties(IReadOnlyDictionary<string, object?> properties) { }

    public void LimitDataSharing(bool isLimited) { }

    public void SetCustomUserId(string id) { }

    public void SetGlobalProperty(string name, string value) { }

    public void ReportEvent(string name, AnalyticsParameters? attributes) { }

    public void ReportPurchase(StoreProduct product, IReadOnlyDictionary<string, object> attributes) { }

    public void ReportAdRevenue(AdInfo ad, AnalyticsParameters record) { }
}

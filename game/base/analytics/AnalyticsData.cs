namespace Vantor.Analytics;

/// <summary>An analytics event with its name and parameters. All values are texts.</summary>
/// <param name="metaData">Parameters that aren't sent. They only influence which marketing events are sent after this event.</param>
public record struct AnalyticsData(string eventName, AnalyticsParameters? eventData = null, AnalyticsParameters? metaData = null)
{
    public const string AD_TYPE_REWARDED_VALUE = "incentivizedInterstitial";
    public const string AD_TYPE_INTERSTITIAL_VALUE = "interstitial";
    public const string AD_TYPE_BANNER_VALUE = "banner";

    /// <summary>Returns the event's parameters together with those in <see cref="metaData"/>, which take precedence.</summary>
    public readonly AnalyticsParameters GetMergedData()
    {
        var merged = new AnalyticsParameters();
        foreach (var (key, value) in eventData ?? [])
            merged[key] = value;
        foreach (var (key, value) in metaData ?? [])
            merged[key] = value;
        return merged;
    }
}

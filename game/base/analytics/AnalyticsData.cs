namespace Vantor.Analytics;

/// <summary>An analytics event with its name and parameters. All values are texts.</summary>
/// <param name="metaData">Parameters that aren't sent. They only influence which marketing events are sent after this event.</param>
public record struct AnalyticsData(string eventName, AnalyticsParameters? eventData = null, AnalyticsParameters? metaData = null)
{
    public const string AD_TYPE_REWARDED_VALUE = "incentivizedInterstitial";
    public const string AD_TYPE_INTERSTITIAL_VALUE = "interstitial";
    public const string AD_TYPE_BANNER_VALUE = "banner";

    public readonly AnalyticsParameters GetMergedData()
    {
        var merged = new AnalyticsParameters();
        foreach (var (key, value) in (IEnumerable<KeyValuePair<string, string?>>)[.. eventData ?? [], .. metaData ?? []])
            merged[key] = value;
        return merged;
    }
}

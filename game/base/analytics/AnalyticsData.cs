namespace Vantor.Analytics;

/// <summary>One analytics event: its name and its parameters, all texts.</summary>
/// <param name="metaData">Parameters that only the acquisition conditions see.</param>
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

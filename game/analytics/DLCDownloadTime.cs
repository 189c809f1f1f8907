namespace Vantor.Analytics;

/// <summary>Reports how long a download of assets took.</summary>
public static class DLCDownloadTime
{
    public static AnalyticsData GetAnalytics(float seconds) =>
        new("dlc_download", new() { ["download_time"] = seconds.ToString(CultureInfo.InvariantCulture) });
}

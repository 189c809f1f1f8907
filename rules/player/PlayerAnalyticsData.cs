namespace Vantor.RuntimeData;

/// <summary>Totals over all sessions of a player.</summary>
public class PlayerAnalyticsData
{
    public int cumulativeAdsImpressions;
    public double cumulativeIAPRevenue;
    public int cumulativeIAPPurchases;
    public int cumulativeSessions;
}

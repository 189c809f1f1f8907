namespace Vantor.RuntimeData;

/// <summary>Counts what a player has done in all sessions together. It is used only for statistics.</summary>
public class PlayerAnalyticsData
{
    public int cumulativeAdsImpressions;
    public double cumulativeIAPRevenue;
    public int cumulativeIAPPurchases;
    public int cumulativeSessions;
}

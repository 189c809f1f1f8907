namespace Vantor.RuntimeData;

/// <summary>What is counted over all of a player's sessions.</summary>
public class PlayerAnalyticsData
{
    public int cumulativeAdsImpressions;
    public double cumulativeIAPRevenue;
    public int cumulativeIAPPurchases;
    public int cumulativeSessions;
}

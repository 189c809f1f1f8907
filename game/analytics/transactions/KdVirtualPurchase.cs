namespace Vantor.Analytics.List;

/// <summary>Creates analytics events about transactions: what the player has paid and received.</summary>
public static class KdVirtualPurchase
{
    public const string KEY_COST_CURRENCY = "cost_currency", KEY_EARNED_CURRENCY = "credit_currency";

    /// <summary>The names of the analytics events about transactions, indexed by <see cref="VirtualPurchaseType"/>.</summary>
    public static readonly string[] ANALYTIC_NAME =
        [.. Enum.GetValues<VirtualPurchaseType>().Select(static type => "kd_vp_" + type.ToString().ToLowerInvariant())];

    public static string ConvertPurchaseTypeToAnalyticName(VirtualPurchaseType type) => ANALYTIC_NAME.ElementAtOrDefault((int)type) ?? "kd_vp_error_fallback";

    public static AnalyticsData GetAnalytics(
        VirtualPurchaseType type, string actionId, string adLocation, string productId, IEnumerable<(string, long)> costs, IEnumerable<(string, long)> rewards)
    {
        // adds how the player has paid
        var data = new AnalyticsParameters().With("action_id", actionId);
        switch (type)
        {
            case VirtualPurchaseType.IAP:
                data.With("kd_sku_id", productId);
                break;
            case VirtualPurchaseType.REWARDED_AD:
                data.With("ad_location", adLocation);
                break;
            case VirtualPurchaseType.IN_GAME_CURRENCY:
                data.AddCurrencies(costs, KEY_COST_CURRENCY);
                break;
        }

        data.AddCurrencies(rewards, KEY_EARNED_CURRENCY);
        return new(ConvertPurchaseTypeToAnalyticName(type), data);
    }

    /// <summary>Creates the event for a transaction in which the player only receives something.</summary>
    public static AnalyticsData GetAnalytics(VirtualPurchaseType type, string actionId, List<RewardValueData> rewards) =>
        GetAnalytics(type, actionId, adLocation: "", productId: "", costs: [],
            rewards.Select(static reward => (reward.rewardSubType.ToString(), (long)reward.value)));
}

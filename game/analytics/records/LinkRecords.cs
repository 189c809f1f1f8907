namespace Vantor.Analytics.List;

/// <summary>Reports that the player came through a link in another game.</summary>
public static class AnalyticGameCrossPromoReceived
{
    public const string ANALYTIC_NAME = "kd_referral_received";

    public static AnalyticsData GetAnalytics(string originPlayerId, string originBundleId, bool isNewUserOnThisGame) =>
        new(ANALYTIC_NAME, new AnalyticsParameters()
            .With("kd_user_id", originPlayerId)
            .With("bundle_id", originBundleId)
            .With("new_install", isNewUserOnThisGame)
            .AddEventTime());
}

/// <summary>Reports that the player created a URL that opens another game.</summary>
public static class AnalyticGameCrossPromoCreated
{
    public const string ANALYTIC_NAME = "kd_referral_created";

    public static AnalyticsData GetAnalytics(string targetBundleId) =>
        new(ANALYTIC_NAME, new AnalyticsParameters().With("bundle_id", targetBundleId).AddEventTime());
}

public static class AnalyticGenericDeepLinkLogger
{
    public const string ANALYTIC_NAME = "deeplink_log";

    public static AnalyticsData GetAnalytics(OpenedDeepLink link)
    {
        var data = new AnalyticsParameters()
            .With("deeplink", link.deepLink)
            .With("passthrough", link.passthrough)
            .With("is_link_deferred", link.isDeferred);

        foreach (var (name, value) in link.parameters)
        {
            // a parameter of the link can't replace the event's own data
            var isNameTaken = data.ContainsKey(name) || name == AnalyticsHelper.KEY_EVENT_TIME;
            if (!isNameTaken)
                data.Add(name, value);
        }

        return new(ANALYTIC_NAME, data.AddEventTime());
    }
}

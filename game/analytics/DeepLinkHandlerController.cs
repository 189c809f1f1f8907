using Vantor.Analytics.List;

namespace Vantor;

/// <summary>Sends an analytics event for each link that opens the game. If the link comes from another game, a second event names that game.</summary>
public class DeepLinkHandlerController : Component
{
    protected override void OnCreated() => World.GetSingleton<PlatformServices>().Attribution.DeepLinkHandler = OnSingularLinkResolved;

    public void OnSingularLinkResolved(OpenedDeepLink link)
    {
        if (FindReferral(link.passthrough) is { bundle_id: { } game, kd_user_id: { } player })
            ReportEvent(AnalyticGameCrossPromoReceived.GetAnalytics(player, game, HasInstalledNow()));
        ReportEvent(AnalyticGenericDeepLinkLogger.GetAnalytics(link));
    }

    static Referral? FindReferral(string? passthrough)
    {
        try
        {
            return JsonSerializer.Deserialize<Referral>(passthrough ?? "");
        }
        catch (JsonException)
        {
            return null;
        }
    }

    static void ReportEvent(AnalyticsData record) =>
        EventManager.Instance.QueueEventUntilThereIsListener(new TriggerAnalytics(AnalyticsScope.ALWAYS_SEND, record));

    /// <summary>Returns true if the game was installed on this device today (UTC), or if no installation date is stored yet.</summary>
    public bool HasInstalledNow()
    {
        var date = PlayerPrefs.GetString(InitializeCustomIDsController.KEY_INSTALL_DATE);
        return date.Length == 0
            || DateTime.TryParseExact(date, "yyyy-MM-dd", CultureInfo.InvariantCulture,
                DateTimeStyles.AdjustToUniversal | DateTimeStyles.AssumeUniversal, out var installed)
            && World.Clock.GetUtcNow().UtcDateTime - installed < TimeSpan.FromDays(1);
    }

    record Referral(string? bundle_id, string? kd_user_id);
}

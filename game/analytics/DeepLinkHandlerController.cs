using Vantor.Analytics.List;

namespace Vantor;

/// <summary>Sends an analytics event for each link that opens the game. If the link comes from another game, a second event names that game.</summary>
public class DeepLinkHandlerController : Component
{
    protected override void OnCreated() => World.GetSingleton<PlatformServices>().Attribution.DeepLinkHandler = OnSingularLinkResolved;

    public void OnSingularLinkResolved(OpenedDeepLink link)
    {
        var referral = FindReferral(link.passthrough);
        if (referral?.bundle_id is not null && referral.kd_user_id is not null)
            ReportEvent(AnalyticGameCrossPromoReceived.GetAnalytics(referral.kd_user_id, referral.bundle_id, HasInstalledNow()));
        ReportEvent(AnalyticGenericDeepLinkLogger.GetAnalytics(link));
    }

    /// <summary>Reads which other game the link comes from. Returns null if the link doesn't say so.</summary>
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
        var dateText = PlayerPrefs.GetString(InitializeCustomIDsController.KEY_INSTALL_DATE);
        if (dateText.Length == 0)
            return true;

        const DateTimeStyles Utc = DateTimeStyles.AdjustToUniversal | DateTimeStyles.AssumeUniversal;
        var isValidDate = DateTime.TryParseExact(dateText, "yyyy-MM-dd", CultureInfo.InvariantCulture, Utc, out var installationDay);
        var timeSinceInstallationDay = World.Clock.GetUtcNow().UtcDateTime - installationDay;
        return isValidDate && timeSinceInstallationDay < TimeSpan.FromDays(1);
    }

    /// <summary>The game and the player from which a link comes.</summary>
    record Referral(string? bundle_id, string? kd_user_id);
}

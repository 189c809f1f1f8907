namespace Vantor;

/// <summary>
/// Extends the time of offers, auctions and registrations that end while a popup or an ad is open. They stay available until a few seconds after the player has
/// closed it.
/// </summary>
public static class PopupGracePeriod
{
    /// <summary>Seconds for which an offer, auction or registration stays available after the last popup was closed.</summary>
    public const float ExtraSeconds = 10;

    static PagesData Pages => DataContainers.Get<RuntimePagesScriptable>().Data;

    public static bool IsAdPlaying => DataContainers.Get<RuntimeAdsStateScriptable>().Data.isShowingRewarded;

    public static bool HasPopupJustClosed => World.Current.Time.UnscaledSeconds - Pages.LastPopupCloseTime < ExtraSeconds;

    /// <summary>
    /// Returns whether an offer, auction or registration that ended at this time is still available. The server's own time limit can make the extra seconds
    /// shorter.
    /// </summary>
    public static bool IsStillAvailable(DateTime end) =>
        Pages.HasPopupOpen || IsAdPlaying || HasPopupJustClosed
            && GameTimeController.GetServerCurrentTime().AddSeconds(ExtraSeconds) < end + OfferGracePeriod.Duration;
}

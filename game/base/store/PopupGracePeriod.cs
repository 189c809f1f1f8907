namespace Vantor;

/// <summary>
/// Extends the time of results and offers that end while a popup or an ad is open. They stay available until a few seconds after the player has closed it.
/// </summary>
public static class PopupGracePeriod
{
    /// <summary>How long results and offers stay available after the last popup was closed, in seconds.</summary>
    public const float ExtraSeconds = 10;

    static PagesData Pages => DataContainers.Get<RuntimePagesScriptable>().Data;

    public static bool IsAdPlaying => DataContainers.Get<RuntimeAdsStateScriptable>().Data.isShowingRewarded;

    public static bool HasPopupJustClosed => World.Current.Time.UnscaledSeconds - Pages.LastPopupCloseTime < ExtraSeconds;

    /// <summary>
    /// Returns whether a result or an offer that ended at this time is still available. The extra seconds are shorter if the server would refuse the request.
    /// </summary>
    public static bool IsStillAvailable(DateTime end) =>
        Pages.HasPopupOpen || IsAdPlaying || HasPopupJustClosed
            && GameTimeController.GetServerCurrentTime().AddSeconds(ExtraSeconds) < end + OfferGracePeriod.Duration;
}

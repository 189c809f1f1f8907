namespace Vantor;

/// <summary>Keeps offers, auctions and league registrations available for a few more seconds if they end while a popup or an ad is open.</summary>
public static class ExpiryGracePeriod
{
    /// <summary>
    /// An offer, an auction or a league registration that ends while a popup is open stays available for this many seconds after the popup has closed, unless
    /// the server stops accepting it earlier.
    /// </summary>
    public const float GraceSecondsAfterPopup = 10;

    public static bool IsAdPlaying => GameData.AdsState.isShowingRewarded;

    public static bool HasPopupJustClosed => World.Current.Time.UnscaledSeconds - GameData.Pages.LastPopupCloseTime < GraceSecondsAfterPopup;

    /// <summary>
    /// Returns whether an offer, an auction or a league registration can still be used after this time. This is so while a popup or an ad is open, and for some
    /// seconds after a popup has closed.
    /// </summary>
    public static bool IsStillAvailable(DateTime expiryTime)
    {
        if (GameData.Pages.HasPopupOpen || IsAdPlaying)
            return true;
        if (!HasPopupJustClosed)
            return false;

        // the server accepts requests for a while after the expiry time. Until then, the player needs enough time to decide
        var endOnServer = expiryTime + OfferGracePeriod.Duration;
        var remainingTime = endOnServer - GameTimeController.GetServerCurrentTime();
        return remainingTime.TotalSeconds > GraceSecondsAfterPopup;
    }
}

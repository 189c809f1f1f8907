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
    /// Returns whether an offer, an auction or a league registration with this end time stays available longer, because a popup or an ad is open or a popup has
    /// just closed.
    /// </summary>
    public static bool IsStillAvailable(DateTime expiryTime)
    {
        if (GameData.Pages.HasPopupOpen || IsAdPlaying)
            return true;
        if (!HasPopupJustClosed)
            return false;

        // the player must have enough time for a decision before the server refuses the request
        var serverDeadline = expiryTime + OfferGracePeriod.Duration;
        var endOfDecision = GameTimeController.GetServerCurrentTime().AddSeconds(GraceSecondsAfterPopup);
        return endOfDecision < serverDeadline;
    }
}

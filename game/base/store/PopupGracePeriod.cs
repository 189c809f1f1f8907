namespace Vantor;

/// <summary>Keeps results and offers that end while a popup or an ad is open available until the player has closed it, and a few seconds longer.</summary>
public static class PopupGracePeriod
{
    /// <summary>How long something stays available after the last popup was closed, in seconds.</summary>
    public const float ExtraSeconds = 10;

    static PagesData Pages => DataContainers.Get<RuntimePagesScriptable>().Data;

    public static bool IsAdPlaying => DataContainers.Get<RuntimeAdsStateScriptable>().Data.isShowingRewarded;

    public static bool IsWithinExtraSeconds => World.Current.Time.UnscaledNow - Pages.LastPopupClosed < ExtraSeconds;

    /// <summary>
    /// Returns whether something that ended at this time stays available. The seconds after a popup end early if the server would refuse a request by then.
    /// </summary>
    public static bool Extends(DateTime end) =>
        Pages.HasPopupOpen || IsAdPlaying || IsWithinExtraSeconds
            && GameTimeController.GetServerCurrentTime().AddSeconds(ExtraSeconds) < end + GracePeriod.Duration;
}

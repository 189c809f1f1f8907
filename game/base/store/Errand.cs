namespace Vantor;

/// <summary>Keeps results and offers that end while a popup or an ad is open available until the player has closed it, and a few seconds longer.</summary>
public static class Errand
{
    /// <summary>How long something stays available after the last popup was closed, in seconds.</summary>
    public const float SecondsAfter = 10;

    static PagesData Pages => Containers.Get<RuntimePagesScriptable>().Data;

    public static bool IsInPlay => Containers.Get<RuntimeAdsStateScriptable>().Data.isShowingRewarded;

    public static bool IsJustOver => World.Current.Time.UnscaledNow - Pages.LastPopupClosed < SecondsAfter;

    /// <summary>
    /// Returns whether something that ended at this time stays available. The seconds after a popup end early if the server would refuse a request by then.
    /// </summary>
    public static bool Delays(DateTime end) =>
        Pages.HasPopupOpen || IsInPlay || IsJustOver && GameTimeController.GetServerCurrentTime().AddSeconds(SecondsAfter) < end + Courtesy.Span;
}

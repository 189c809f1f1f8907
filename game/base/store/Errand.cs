namespace Vantor;

/// <summary>The player pays for something, reads, or sits in a play: what ends meanwhile waits until he is back, and a moment longer.</summary>
public static class Errand
{
    /// <summary>So long he can do what he went for.</summary>
    public const float SecondsAfter = 10;

    static PagesData Pages => Containers.Get<RuntimePagesScriptable>().Data;

    public static bool IsInPlay => Containers.Get<RuntimeAdsStateScriptable>().Data.isShowingRewarded;

    public static bool IsJustOver => World.Current.Time.UnscaledNow - Pages.LastPopupClosed < SecondsAfter;

    /// <summary>Whether what ended then still waits for him. Who comes back when the server gives it to nobody any more has no moment left.</summary>
    public static bool Delays(DateTime end) =>
        Pages.HasPopupOpen || IsInPlay || IsJustOver && GameTimeController.GetServerCurrentTime().AddSeconds(SecondsAfter) < end + Courtesy.Span;
}

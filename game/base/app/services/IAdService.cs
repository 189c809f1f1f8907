namespace Vantor.Ads;

/// <summary>The service that shows ads.</summary>
public interface IAdService
{
    bool IsReady(AdType type);

    /// <summary>Shows an ad. The task ends when the ad is closed.</summary>
    Task<AdResult> Show(AdType type);

    /// <summary>Shows or hides a banner that stays on the screen.</summary>
    void ShowOrHideBanner(bool isShown, BannerPosition position);
}

/// <param name="IsWatched">True if the player watched the ad to its end.</param>
/// <param name="Info">Data about the ad and its revenue, or null if the ad never started.</param>
public sealed record AdResult(bool IsWatched, AdInfo? Info = null);

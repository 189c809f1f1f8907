namespace Vantor.Ads;

/// <summary>Whoever shows the ads.</summary>
public interface IAdService
{
    bool IsReady(AdType type);

    /// <summary>Shows one; ends when it is gone.</summary>
    Task<AdView> Show(AdType type);

    /// <summary>Shows a strip that stays, or takes it away.</summary>
    void ShowBanner(bool isShown, BannerPosition position);
}

/// <param name="IsWatched">It was seen to its end.</param>
/// <param name="Info">What it has earned; none when it never began.</param>
public sealed record AdView(bool IsWatched, AdInfo? Info = null);

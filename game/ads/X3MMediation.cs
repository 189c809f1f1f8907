namespace Vantor.Ads;

/// <summary>Shows ads through the ad service. Only one ad can be shown at a time, and errors of the service also end it.</summary>
public sealed class X3MMediation(IAdService service)
{
    bool isShowing;

    public bool IsRewardedReady => !isShowing && service.IsReady(AdType.VIDEO);

    public bool IsInterstitialReady => !isShowing && service.IsReady(AdType.INTERSTITIAL);

    public void ShowBanner(bool isShown, BannerPosition position) => service.ShowBanner(isShown, position);

    /// <returns>True if the player watched the ad to its end.</returns>
    public async Task<bool> Show(AdType type)
    {
        isShowing = true;
        try
        {
            var view = await service.Show(type);
            if (view.Info is { } info)
                Send(new OnAdRevenuePaid(type, info));
            return view.IsWatched;
        }
        catch (Exception failure) when (failure is not OperationCanceledException)
        {
            Log.Exception(failure, "An ad couldn't be shown");
            return false;
        }
        finally
        {
            isShowing = false;
        }
    }
}

namespace Vantor.Ads;

/// <summary>Shows ads through the ad service, only one at a time. An error of the service ends the ad.</summary>
public sealed class X3MMediation(IAdService service)
{
    bool isShowing;

    public bool IsRewardedReady => !isShowing && service.IsReady(AdType.VIDEO);

    public bool IsInterstitialReady => !isShowing && service.IsReady(AdType.INTERSTITIAL);

    public void ShowBanner(bool isShown, BannerPosition position) => service.ShowOrHideBanner(isShown, position);

    /// <summary>Shows an ad, and waits until it is closed.</summary>
    /// <returns>True if the player watched the ad to its end. An ad between screens also counts as watched if the player closes it early.</returns>
    public async Task<bool> ShowAd(AdType type)
    {
        isShowing = true;
        try
        {
            var result = await service.Show(type);
            if (result.Info is not null)
                Send(new OnAdRevenuePaid(type, result.Info));
            return result.IsWatched;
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

namespace Vantor.Ads;

/// <summary>Shows the ads that <see cref="TriggerShowAd"/> requests.</summary>
public sealed class AdsManager : Component
{
    const int FramesBetweenChecks = 10;
    const float SecondsBeforeInterstitial = 3;

    readonly Listeners listeners = new();
    X3MMediation adsMediation = null!;
    bool isInterstitialPending;
    int frameCount;

    protected override void OnCreated()
    {
        adsMediation = new(World.GetSingleton<PlatformServices>().Ads);
        listeners.Add<TriggerShowAd>(DoShowAd);
    }

    protected override void OnDestroyed() => listeners.RemoveAll();

    protected override void OnStep()
    {
        if (++frameCount % FramesBetweenChecks == 0)
            UpdateAvailability();
    }

    /// <summary>Updates whether an ad with a reward is available. Keeps the old value while such an ad is being shown.</summary>
    void UpdateAvailability()
    {
        if (!GameData.AdsState.isShowingRewarded)
            GameData.AdsState.hasRewardedAdAvailable = GameData.AdsState.rewardedAdStates.Count > 0
                && GameData.PlayerConfigs.enabledAds && adsMediation.IsRewardedReady;
    }

    void DoShowAd(TriggerShowAd ad)
    {
        if (ad.adType == AdType.VIDEO)
            ShowRewardedAd(ad).Forget();
        else if (ad.adType == AdType.INTERSTITIAL && !isInterstitialPending)
            ShowInterstitialAd(ad).Forget();
        else if (ad.adType == AdType.BANNER)
            adsMediation.ShowBanner(ad.doShow, GameData.Get<SettingsGlobalAdsScriptable>().Data.bannerConfig?.position ?? default);
    }

    async Task ShowRewardedAd(TriggerShowAd ad)
    {
        var isWatched = ad.isFree;
        if (!isWatched && adsMediation.IsRewardedReady)
        {
            GameData.AdsState.isShowingRewarded = true;
            try
            {
                Send(new OnShowAdStart(ad.adLocation, AdType.VIDEO));
                isWatched = await adsMediation.ShowAd(AdType.VIDEO);
            }
            finally
            {
                GameData.AdsState.isShowingRewarded = false;
            }
        }

        var isGranted = isWatched && ad is { useBackendAdControl: true, useStoreItemRewards: false };
        Send(new OnShowAdEnd(ad.adLocation, AdType.VIDEO, isWatched, isGranted ? await RequestReward(ad.adLocation) : null));
    }

    static async Task<AdRewardResponse?> RequestReward(string adLocation)
    {
        try
        {
            var answer = await new GetAPIWebRequest(EndpointType.GetPlayerAdReward)
            {
                extraURLPath = "/" + adLocation,
                canFail = true,
                canFailAutoRetriesCount = 2,
            }.Request<AdRewardResponse>();
            return answer.isSuccess ? answer.Result : null;
        }
        catch (OperationCanceledException)
        {
            // if the request for the reward is cancelled, the ad ends without a reward
            return null;
        }
    }

    async Task ShowInterstitialAd(TriggerShowAd ad)
    {
        isInterstitialPending = true;
        try
        {
            await Wait.NextFrame();
            var page = GameData.Pages.currentPage;
            var popup = GameData.Pages.GetCurrentPopup();
            await Wait.Seconds(SecondsBeforeInterstitial);

            // skips the ad if another page or popup has opened meanwhile, such as the store, where the player may be paying
            if (IsDestroyed || page != GameData.Pages.currentPage || popup != GameData.Pages.GetCurrentPopup() || !adsMediation.IsInterstitialReady)
                return;

            Send(new OnShowAdStart(ad.adLocation, AdType.INTERSTITIAL));
            await adsMediation.ShowAd(AdType.INTERSTITIAL);
            Send(new OnShowAdEnd(ad.adLocation, AdType.INTERSTITIAL, isWatchedUntilEnd: true));
        }
        finally
        {
            isInterstitialPending = false;
        }
    }
}

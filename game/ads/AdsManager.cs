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
        frameCount++;
        if (frameCount % FramesBetweenChecks == 0)
            UpdateAvailability();
    }

    /// <summary>Updates whether an ad with a reward is available. Keeps the old value while such an ad is being shown.</summary>
    void UpdateAvailability()
    {
        var adsState = GameData.AdsState;
        if (adsState.isShowingRewarded)
            return;

        var areAdsEnabled = GameData.PlayerConfigs.enabledAds && adsState.rewardedAdStates.Count > 0;
        adsState.hasRewardedAdAvailable = areAdsEnabled && adsMediation.IsRewardedReady;
    }

    void DoShowAd(TriggerShowAd ad)
    {
        switch (ad.adType)
        {
            case AdType.VIDEO:
                ShowRewardedAd(ad).Forget();
                break;
            case AdType.INTERSTITIAL when !isInterstitialPending:
                ShowInterstitialAd(ad).Forget();
                break;
            case AdType.BANNER:
                var position = GameData.Get<SettingsGlobalAdsScriptable>().Data.bannerConfig?.position ?? default;
                adsMediation.ShowBanner(ad.doShow, position);
                break;
        }
    }

    /// <summary>
    /// Shows an ad with a reward, unless the player gets the reward for nothing. Then asks the server for the reward, if the server gives it.
    /// </summary>
    async Task ShowRewardedAd(TriggerShowAd ad)
    {
        var isRewardEarned = ad.isFree || await PlayRewardedAd(ad.adLocation);

        // a product of the store is requested by the store itself
        var mustRequestReward = isRewardEarned && ad.useBackendAdControl && !ad.useStoreItemRewards;
        var reward = mustRequestReward ? await RequestReward(ad.adLocation) : null;
        Send(new OnShowAdEnd(ad.adLocation, AdType.VIDEO, isRewardEarned, reward));
    }

    /// <summary>Returns whether the player watched an ad to its end. Returns false at once if no ad is available.</summary>
    async Task<bool> PlayRewardedAd(string adLocation)
    {
        if (!adsMediation.IsRewardedReady)
            return false;

        GameData.AdsState.isShowingRewarded = true;
        try
        {
            Send(new OnShowAdStart(adLocation, AdType.VIDEO));
            return await adsMediation.ShowAd(AdType.VIDEO);
        }
        finally
        {
            GameData.AdsState.isShowingRewarded = false;
        }
    }

    /// <summary>Asks the server for the reward of an ad. Returns null if the server refuses it.</summary>
    static async Task<AdRewardResponse?> RequestReward(string adLocation)
    {
        try
        {
            var result = await new GetAPIWebRequest(EndpointType.GetPlayerAdReward)
            {
                extraURLPath = "/" + adLocation,
                canFail = true,
                canFailAutoRetriesCount = 2,
            }.Request<AdRewardResponse>();
            return result.TryGetResponse(out var response) ? response : null;
        }
        catch (OperationCanceledException)
        {
            // if the request for the reward is cancelled, the ad ends without a reward
            return null;
        }
    }

    /// <summary>Shows an ad between screens a few seconds after the player has changed the page.</summary>
    async Task ShowInterstitialAd(TriggerShowAd ad)
    {
        isInterstitialPending = true;
        try
        {
            // the new page is open in the next frame
            await Wait.NextFrame();
            var page = GameData.Pages.currentPage;
            var popup = GameData.Pages.GetCurrentPopup();
            await Wait.Seconds(SecondsBeforeInterstitial);
            if (IsDestroyed)
                return;

            // skips the ad if another page or popup has opened meanwhile, such as the store, where the player may be paying
            var isSamePage = page == GameData.Pages.currentPage && popup == GameData.Pages.GetCurrentPopup();
            if (!isSamePage || !adsMediation.IsInterstitialReady)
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

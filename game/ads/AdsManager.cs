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
                ShowOrHideBanner(isShown: ad.doShow);
                break;
        }
    }

    void ShowOrHideBanner(bool isShown)
    {
        var position = GameData.Get<SettingsGlobalAdsScriptable>().Data.bannerConfig?.position ?? default;
        adsMediation.ShowBanner(isShown, position);
    }

    /// <summary>Shows an ad with a reward, or skips it if the player gets the reward for free. If the server grants the reward, requests it.</summary>
    async Task ShowRewardedAd(TriggerShowAd ad)
    {
        var isRewardEarned = ad.isFree || await PlayRewardedAd(ad.adLocation);

        // if the reward is a product of the store, the store requests it after the event below
        var isProductOfStore = ad.useStoreItemRewards;
        var mustRequestReward = isRewardEarned && ad.useBackendAdControl && !isProductOfStore;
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

    /// <summary>Shows an ad between screens, unless the player leaves the new page within a few seconds.</summary>
    async Task ShowInterstitialAd(TriggerShowAd ad)
    {
        isInterstitialPending = true;
        try
        {
            var staysOnPage = await WaitWhilePlayerStaysOnNewPage();
            if (!staysOnPage || !adsMediation.IsInterstitialReady)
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

    /// <summary>Waits a few seconds. Returns false if another page or popup has opened meanwhile, such as the store, where the player may be paying.</summary>
    async Task<bool> WaitWhilePlayerStaysOnNewPage()
    {
        // the page that the player has just selected opens in the next frame
        await Wait.NextFrame();
        var page = GameData.Pages.currentPage;
        var popup = GameData.Pages.GetCurrentPopup();

        await Wait.Seconds(SecondsBeforeInterstitial);
        return !IsDestroyed && page == GameData.Pages.currentPage && popup == GameData.Pages.GetCurrentPopup();
    }
}

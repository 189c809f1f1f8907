using Tests.Game.City;

namespace Tests.Game.Intervals;

/// <summary>Tests the ads between screens, and the offer that removes them.</summary>
public sealed class InterstitialAdTests : CityGameTest
{
    /// <summary>Starts the game with a player at level 9 who owns 20,000 coins, without further changes.</summary>
    void StartInCityAtLevel9() => StartInCityWith(prepare: static _ => { });

    [Fact]
    public void Buying_the_remove_ads_offer_stops_interstitial_ads()
    {
        StartInCityAtLevel9();
        RunUntil(static () => IAPController.Instance.hasSuccessfullyInitialized);
        var adsState = GameData.AdsState;
        var adCount = 0;
        EventManager.Instance.AddListener<TriggerShowAd>(_ => adCount++);
        SetAdProbabilityToOne();

        // the game begins with a pause without ads
        RequestAdForChangeToMap();
        Assert.Equal(0, adCount);

        // after this pause, an ad is shown, and the next pause begins
        EndPauseWithoutAds();
        RequestAdForChangeToMap();
        RequestAdForChangeToMap();
        Assert.Equal(1, adCount);
        WatchAd();

        // after the purchase, no ad is shown in spite of the ended pause
        OpenRemoveAdsOfferAndPressPrice();
        PayWithPracticeCard();
        RunUntil(static () => Player.playerWallet.hasDisabledInterstitials);
        EndPauseWithoutAds();
        RequestAdForChangeToMap();
        Assert.Equal(1, adCount);

        void EndPauseWithoutAds() => adsState.currentInterstitialTimer = 0;
    }

    /// <summary>Shows an ad at each change to the map. Otherwise, chance decides whether one is shown.</summary>
    static void SetAdProbabilityToOne() => GameData.Get<SettingsGlobalAdsScriptable>().Data.interstitialLocations[0].probability = 1;

    /// <summary>Requests the ad that belongs to a change from the city to the map, without changing the page.</summary>
    void RequestAdForChangeToMap() =>
        World.Scenes.Find<InterstitialController>()!.RequestAdIfDue(fromScreen: "IN_TRANSITION", toScreen: "IN_GAMEPLAY_MAP");

    void OpenRemoveAdsOfferAndPressPrice()
    {
        Send(new TriggerOpenPopup(RemoveAdsOfferPopup.PageName));
        RunUntil(() => World.Scenes.Find<RemoveAdsOfferPopup>() is not null);
        RunSeconds(1);
        Press(World.Scenes.Find<RemoveAdsOfferPopup>()!.offerButton);
    }

    [Fact]
    public void Remove_ads_offer_closes_when_a_delayed_purchase_arrives()
    {
        StartInCityAtLevel9();
        RunUntil(static () => IAPController.Instance.hasSuccessfullyInitialized);

        // the player pays, but the purchase is late, so the game shows an error
        World.GetSingleton<TestPaymentSettings>().NextPaymentResult = TestPaymentSettings.TestPaymentResult.Late;
        OpenRemoveAdsOfferAndPressPrice();
        PayWithPracticeCard();
        RunUntilPopupOpens(StorePageNames.FailedOrLatePurchase);
        RunSeconds(1);

        // below the error, the offer is still open
        GoBack();
        Assert.Equal(RemoveAdsOfferPopup.PageName, Pages.GetCurrentPopup());

        // the offer closes by itself when the purchase is delivered
        RunUntil(static () => Player.playerWallet.hasDisabledInterstitials);
        RunSeconds(1);
        Assert.NotEqual(RemoveAdsOfferPopup.PageName, Pages.GetCurrentPopup());
    }

    [Fact]
    public void Running_ad_still_ends_when_server_maintenance_begins()
    {
        expectsErrors = true;
        StartInCityAtLevel9();
        var hasEnded = false;
        EventManager.Instance.AddListener<OnShowAdEnd>(_ => hasEnded = true);

        // starts an ad whose reward comes from the server
        Send(new TriggerShowAd(AdType.VIDEO, "Cleaning~HurryUp", useBackendAdControl: true));

        // from now on, the proxy answers each request with the error code for maintenance
        Proxy.ServerAddress = null;
        Proxy.ResponseWithoutServer = (409, """{"code":40099}""");

        // the game must be told that the ad has ended, although its reward doesn't arrive
        WatchAd();
        RunUntil(() => hasEnded);
    }

    [Fact]
    public void No_ad_opens_over_the_store()
    {
        StartInCityAtLevel9();

        // this ad would start after three seconds
        Send(new TriggerShowAd(AdType.INTERSTITIAL, "City~ToMap"));
        RunSeconds(1);

        // the store opens before, so the ad must not start any more
        Send(new TriggerBuyMoreStore(sourcePage: "", sourcePopupPage: "", storeSession: "", goDirectlyToStore: true));
        RunSeconds(5);
        var openAd = World.Scenes.Find<Vantor.Theatre.FakeMediationCanvas>();
        Assert.Null(openAd);
    }
}

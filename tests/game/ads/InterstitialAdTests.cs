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
        ShowAdAtEachChangeToMap();

        // the first ad must wait until some time has passed since the start of the game
        RequestAdForChangeToMap();
        Assert.Equal(0, adCount);

        // when this time is over, the first request starts an ad, but the second one doesn't, because some time must pass after each ad
        adsState.currentInterstitialTimer = 0;
        RequestAdForChangeToMap();
        RequestAdForChangeToMap();
        Assert.Equal(1, adCount);

        // waits for the short time after which an ad between two screens can be closed, and closes it
        WatchAd();

        // after the purchase, no ad is shown although enough time has passed
        OpenRemoveAdsOfferAndPressPrice();
        PayWithPracticeCard();
        RunUntil(static () => Player.playerWallet.hasDisabledInterstitials);
        adsState.currentInterstitialTimer = 0;
        RequestAdForChangeToMap();
        Assert.Equal(1, adCount);
    }

    /// <summary>Without this, chance decides whether an ad is shown.</summary>
    static void ShowAdAtEachChangeToMap() => GameData.Get<SettingsGlobalAdsScriptable>().Data.interstitialLocations[0].probability = 1;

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

        // the offer stays open while the purchase is paid, but not delivered
        World.GetSingleton<TestPaymentSettings>().NextPaymentResult = TestPaymentSettings.TestPaymentResult.Late;
        OpenRemoveAdsOfferAndPressPrice();
        PayWithPracticeCard();
        RunUntilPopupOpens(StorePageNames.BuyError);
        RunSeconds(1);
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

        // from now on, no request reaches the server, and each gets the error code for maintenance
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

        // an ad between the city and the map starts three seconds after it was requested
        Send(new TriggerShowAd(AdType.INTERSTITIAL, "City~ToMap"));
        RunSeconds(1);

        // the store opens before, so the ad must not start any more
        Send(new TriggerBuyMoreStore(sourcePage: "", sourcePopupPage: "", storeSession: "", goDirectlyToStore: true));
        RunSeconds(5);
        Assert.Null(World.Scenes.Find<Vantor.Theatre.FakeMediationCanvas>());
    }
}

using Tests.Game.City;

namespace Tests.Game.Intervals;

public sealed class InterstitialAdTests : CityGameTest
{
    [Fact]
    public void Buying_the_remove_ads_offer_stops_interstitial_ads()
    {
        StartInCityWith(static _ => { });
        RunUntil(() => IAPController.Instance.hasSuccessfullyInitialized);
        var ads = GameData.AdsState;
        var adCount = 0;
        EventManager.Instance.AddListener<TriggerShowAd>(_ => adCount++);
        GameData.Get<SettingsGlobalAdsScriptable>().Data.interstitialLocations[0].probability = 1;
        ChangeScreen();
        Assert.Equal(0, adCount);
        ads.currentInterstitialTimer = 0;
        ChangeScreen();
        ChangeScreen();
        Assert.Equal(1, adCount);

        // waits for the short time after which an ad between two screens can be closed, and closes it
        WatchAd();

        Send(new TriggerOpenPopup(RemoveAdsOfferPopup.PageName));
        RunUntil(() => World.Scenes.Find<RemoveAdsOfferPopup>() is not null);
        RunSeconds(1);
        Press(World.Scenes.Find<RemoveAdsOfferPopup>()!.offerButton);
        PayWithPracticeCard();
        RunUntil(static () => Player.playerWallet.hasDisabledInterstitials);
        ads.currentInterstitialTimer = 0;
        ChangeScreen();
        Assert.Equal(1, adCount);
    }

    [Fact]
    public void Remove_ads_offer_closes_when_a_delayed_purchase_arrives()
    {
        StartInCityWith(static _ => { });
        RunUntil(() => IAPController.Instance.hasSuccessfullyInitialized);
        Send(new TriggerOpenPopup(RemoveAdsOfferPopup.PageName));
        RunUntil(() => World.Scenes.Find<RemoveAdsOfferPopup>() is not null);
        RunSeconds(1);
        World.GetSingleton<TestPaymentSettings>().NextPaymentResult = TestPaymentSettings.TestPaymentResult.Late;
        Press(World.Scenes.Find<RemoveAdsOfferPopup>()!.offerButton);
        PayWithPracticeCard();
        RunUntilPopupOpens(StorePageNames.BuyError);
        RunSeconds(1);
        GoBack();
        Assert.Equal(RemoveAdsOfferPopup.PageName, Pages.GetCurrentPopup());
        RunUntil(static () => Player.playerWallet.hasDisabledInterstitials);
        RunSeconds(1);
        Assert.NotEqual(RemoveAdsOfferPopup.PageName, Pages.GetCurrentPopup());
    }

    [Fact]
    public void Running_ad_still_ends_when_server_maintenance_begins()
    {
        expectsErrors = true;
        StartInCityWith(static _ => { });
        var hasEnded = false;
        EventManager.Instance.AddListener<OnShowAdEnd>(_ => hasEnded = true);
        Send(new TriggerShowAd(AdType.VIDEO, "Cleaning~HurryUp", useBackendAdControl: true));
        Proxy.ServerAddress = null;
        Proxy.ResponseWithoutServer = (409, """{"code":40099}""");
        WatchAd();
        RunUntil(() => hasEnded);
    }

    [Fact]
    public void No_ad_opens_over_the_store()
    {
        StartInCityWith(static _ => { });
        Send(new TriggerShowAd(AdType.INTERSTITIAL, "City~ToMap"));
        RunSeconds(1);
        Send(new TriggerBuyMoreStore("", "", "", goDirectlyToStore: true));
        RunSeconds(5);
        Assert.Null(World.Scenes.Find<Vantor.Theatre.FakeMediationCanvas>());
    }

    void ChangeScreen()
    {
        var controller = World.Scenes.Find<InterstitialController>()!;
        controller.RequestAdIfDue("IN_TRANSITION", "IN_GAMEPLAY_MAP");
    }
}

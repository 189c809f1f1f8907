using Tests.Game.City;

namespace Tests.Game.Intervals;

public sealed class IntervalTests : CityGameTest
{
    [Fact]
    public void Who_buys_the_ticket_sees_no_more_plays_between_screens()
    {
        BeginWith(static _ => { });
        RunUntil(() => IAPController.Instance.hasSuccessfullyInitialized);
        var (ads, asked) = (Containers.Get<RuntimeAdsStateScriptable>().Data, 0);
        EventManager.Instance.AddListener<TriggerShowAd>(_ => asked++);
        Containers.Get<SettingsGlobalAdsScriptable>().Data.interstitialLocations[0].probability = 1;
        Pass();
        Assert.Equal(0, asked);
        ads.currentInterstitialTimer = 0;
        Pass();
        Pass();
        Assert.Equal(1, asked);
        // an ad between screens can be closed after a short time
        WatchPlay();

        Send(new TriggerOpenPopup(RemoveAdsOfferPopup.PageName));
        RunUntil(() => World.Scenes.Find<RemoveAdsOfferPopup>() is not null);
        Rest(60);
        Press(World.Scenes.Find<RemoveAdsOfferPopup>()!.offerButton);
        Pay();
        RunUntil(static () => Player.playerWallet.hasDisabledInterstitials);
        ads.currentInterstitialTimer = 0;
        Pass();
        Assert.Equal(1, asked);
    }

    [Fact]
    public void A_ticket_that_comes_late_is_not_offered_again()
    {
        BeginWith(static _ => { });
        RunUntil(() => IAPController.Instance.hasSuccessfullyInitialized);
        Send(new TriggerOpenPopup(RemoveAdsOfferPopup.PageName));
        RunUntil(() => World.Scenes.Find<RemoveAdsOfferPopup>() is not null);
        Rest(60);
        World.Slot<PaymentTrial>().Next = PaymentTrial.End.Late;
        Press(World.Scenes.Find<RemoveAdsOfferPopup>()!.offerButton);
        Pay();
        RunUntil(static () => Pages.GetCurrentPopup() == StorePages.BuyError);
        Rest(60);
        GoBack();
        Assert.Equal(RemoveAdsOfferPopup.PageName, Pages.GetCurrentPopup());
        RunUntil(static () => Player.playerWallet.hasDisabledInterstitials);
        Rest(60);
        Assert.NotEqual(RemoveAdsOfferPopup.PageName, Pages.GetCurrentPopup());
    }

    [Fact]
    public void A_play_also_ends_when_the_server_closes_meanwhile()
    {
        causesErrors = true;
        BeginWith(static _ => { });
        var hasEnded = false;
        EventManager.Instance.AddListener<OnShowAdEnd>(_ => hasEnded = true);
        Send(new TriggerShowAd(AdType.VIDEO, "Cleaning~HurryUp", useBackendAdControl: true));
        (Proxy.Upstream, Proxy.Reply) = (null, (409, """{"code":40099}"""));
        WatchPlay();
        RunUntil(() => hasEnded);
    }

    void Pass()
    {
        var controller = World.Scenes.Find<InterstitialController>()!;
        controller.Check("IN_TRANSITION", "IN_GAMEPLAY_MAP");
    }
}

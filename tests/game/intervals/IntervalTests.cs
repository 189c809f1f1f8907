using Tests.Game.City;
using Vantor.Theatre;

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
        // it may be left soon
        RunUntil(() => World.Scenes.Find<FakeMediationCanvas>() is { cross.ActiveSelf: true });
        Rest(30);
        Press(World.Scenes.Find<FakeMediationCanvas>()!.cross.Get<Button>()!);
        RunUntil(() => World.Scenes.Find<FakeMediationCanvas>() is null);

        Send(new TriggerOpenPopup(RemoveAdsOfferPopup.PageName));
        RunUntil(() => World.Scenes.Find<RemoveAdsOfferPopup>() is not null);
        Rest(60);
        Press(World.Scenes.Find<RemoveAdsOfferPopup>()!.offerButton);
        RunUntil(() => World.Scenes.Find<PaymentWindow>() is { keys.ActiveInHierarchy: true });
        Rest(40);
        Press(World.Scenes.Find<PaymentWindow>()!.keys.GetAllInBranch<Button>()[1]);
        RunUntil(static () => Player.playerWallet.hasDisabledInterstitials);
        ads.currentInterstitialTimer = 0;
        Pass();
        Assert.Equal(1, asked);
    }

    void Pass()
    {
        var controller = World.Scenes.Find<InterstitialController>()!;
        controller.Check("IN_TRANSITION", "IN_GAMEPLAY_MAP");
    }
}

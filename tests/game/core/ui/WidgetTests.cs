using Engine;
using Oskel.Events;
using Tests.Engine.Ui;
using Vantor;
using Vantor.Events;
using Vantor.RuntimeData;
using Vantor.SettingsData;
using Vantor.UI;
using Vantor.UI.Kit;

namespace Tests.Game.Core.Ui;

public sealed class WidgetTests : UiTest
{
    readonly List<GameEvent> sent = [];

    static PlayerWalletData Wallet => Containers.Get<RuntimePlayerWalletScriptable>().Data;

    public WidgetTests()
    {
        EventManager.Instance.AddListener<TriggerAudio>(sent.Add);
        EventManager.Instance.AddListener<TriggerBuyMoreStore>(sent.Add);
        EventManager.Instance.AddListener<TriggerShowAd>(sent.Add);
    }

    static CostData Sc(int price) => new() { currencyType = EnumType.CURRENCY, currencySubType = CurrencyType.SC, price = price };

    [Fact]
    public void A_price_button_buys_refuses_or_leads_to_the_store()
    {
        var bought = 0;
        Wallet.sc = 99;
        var button = Screen.CostButton("Buy", Sc(100), () => bought++, name: "buy");
        Step();
        Tap("buy");
        Assert.Equal((0, 0), (bought, sent.Count));

        button.SetSourcePage(true, "IN_SHOP");
        button.FillCheckCostButton(() => bought++, "Buy", Sc(100));
        Tap("buy");
        var store = Assert.Single(sent.OfType<TriggerBuyMoreStore>());
        Assert.Equal((0, "IN_SHOP", "SC", 100, false), (bought, store.sourcePage, store.storeSession, store.costData!.price, store.goDirectlyToStore));

        Wallet.sc = 100;
        button.FillCheckCostButton(() => bought++, "Buy", Sc(100));
        Tap("buy");
        Assert.Equal(1, bought);

        button.SetSourcePage(false, "");
        button.updateStatus = true;
        foreach (var money in (int[])[99, 100, 99])
        {
            Wallet.sc = money;
            Step();
            Assert.Equal(money < 100, button.buttonUI.valueText!.Content.Contains("<color="));
        }
        Wallet.sc = 100;
        Step();
        button.DisableButton(true);
        Tap("buy");
        Assert.Equal(1, bought);
    }

    [Fact]
    public void A_free_use_is_free_once()
    {
        var used = 0;
        var button = Screen.CostButton("Open", Sc(100), () => used++, name: "open");
        button.SetIsFreeButton();
        Tap("open");
        Tap("open");
        Assert.Equal((1, false), (used, button.IsFree()));
    }

    [Fact]
    public void The_price_of_a_wait_falls_with_the_time_that_is_left()
    {
        Containers.Get<SettingsEconomyConfigScriptable>().Data.costsPerMinutes = [new() { minutes = 10, value = 5 }, new() { minutes = 60, value = 20 }];
        var end = new DateTime(2026, 1, 1, 12, 0, 0);
        GameTimeController.SetServerCurrentTime(end.AddMinutes(-35));
        var button = Screen.CostButton("Hurry");
        button.FillCheckTimeHcCostButton(() => { }, "Hurry", end);
        Assert.Equal(13, button.costsData![0].price);
        GameTimeController.SetServerCurrentTime(end.AddMinutes(-3));
        Step();
        Assert.Equal(5, button.costsData[0].price);
    }

    [Fact]
    public void An_ad_pays_only_when_its_own_video_was_watched_to_the_end()
    {
        Containers.Get<RuntimeAdsStateScriptable>().Data.hasRewardedAdAvailable = true;
        var watched = 0;
        Screen.AdButton("Watch", "Slot~Rent").FillAdButton(_ => watched++);
        Step();
        Tap("Watch");
        Assert.Equal("Slot~Rent", Assert.Single(sent.OfType<TriggerShowAd>()).adLocation);
        foreach (var (location, type, toTheEnd) in new[] { ("Other", AdType.VIDEO, true), ("Slot~Rent", AdType.INTERSTITIAL, true), ("Slot~Rent", AdType.VIDEO, true), ("Slot~Rent", AdType.VIDEO, true) })
            EventManager.Instance.DispatchEvent(new OnShowAdEnd(location, type, toTheEnd));
        Assert.Equal(1, watched);
    }

    [Fact]
    public void A_timer_ends_once_and_may_be_started_again_by_its_callback()
    {
        var ends = 0;
        var timer = Screen.Timer();
        GameTimeController.SetServerCurrentTime(new DateTime(2026, 1, 1));
        timer.SetTimer(new DateTime(2026, 1, 1).AddSeconds(-5), Restart);
        Assert.Equal(0, ends);
        Step();
        Assert.Equal((1, "01s"), (ends, timer.timerText!.Content));
        Step(70);
        Assert.Equal((2, true, "0s"), (ends, timer.IsStopped(), timer.timerText.Content));

        void Restart()
        {
            if (++ends == 1)
                timer.SetTimer(GameTimeController.GetServerCurrentTime().AddSeconds(1.02), Restart);
        }
    }

    [Fact]
    public void A_locked_tab_tells_its_owner_and_changes_nothing()
    {
        var told = new List<string>();
        var group = Screen.Tabs(("a", "A"), ("b", "B"), ("c", "C"));
        group.Rect.SizeDelta = new(300, 50);
        group.onSelectTabChange.Add(tab => told.Add(tab.id));
        group.onLockedTabSelected.Add(tab => told.Add("locked " + tab.id));
        group.tabs[2].SetTabState(Tab.TabState.LOCKED, force: true);
        Step();
        foreach (var tab in new[] { "b", "b", "c", "b" })
            Tap(tab);
        Assert.Equal(["a", "b", "locked c", "b"], told);
    }

    [Theory]
    [InlineData(0, 0)]
    [InlineData(1, 1)]
    [InlineData(4, 2)]
    public void A_trail_of_any_length_shows_how_far_the_bar_came(int stops, int progress)
    {
        var bar = Screen.GlidingBar(Theme.Green, Theme.GreenBelow);
        var trail = bar.Object.Add<TrailController>(trail => (trail.fillBar, trail.content, trail.trailCheckItemPrefab) =
            (bar, bar.Object, new Template<TrailCheckItem>("stop", static parent => parent.Child("stop").Add<TrailCheckItem>())));
        Step();
        trail.CreateTrailItems(stops, startAtTheTip: false);
        trail.SetTrailProgress(progress);
        Step(120);
        Assert.Equal(stops == 0 ? 0 : progress / (float)stops, bar.currentValue);
        Assert.Equal(Enumerable.Range(1, stops).Select(stop => stop < progress ? TrailCheckItem.TrailCheckState.COMPLETED
            : stop == progress ? TrailCheckItem.TrailCheckState.IN_PROGRESS : TrailCheckItem.TrailCheckState.LOCKED), trail.GetTrailItems().Select(item => item.currentState));
    }
}

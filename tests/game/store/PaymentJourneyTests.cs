using Tests.Game.City;
using Tests.Game.Net;

namespace Tests.Game.Purchases;

/// <summary>Tests that each purchase for money is delivered exactly once, whatever fails, and that the player is told about it.</summary>
public sealed class PaymentJourneyTests : CityGameTest
{
    const string PackId = "hc_pack_1";

    int initialGems;

    /// <summary>Checks how many packs of gems the player has bought, on the server and in the game.</summary>
    void AssertPackCount(int packCount)
    {
        RunUntil(() => Player.playerWallet.Gems == ServerPlayer.playerWallet.Gems);
        Assert.Equal(initialGems + packCount * 50, Player.playerWallet.Gems);
        Assert.Equal(packCount, Player.playerStoreData.GetAmountPurchased(PackId));
    }

    Task<PurchaseResult> BuyPack(bool pays = true)
    {
        var buying = IAPController.Instance.InitiatePurchase(PackId);
        RunUntil(() => buying.IsCompleted || World.Scenes.Find<PaymentWindow>() is { buttonRow.IsActiveInHierarchy: true });
        RunSteps(70);
        if (World.Scenes.Find<PaymentWindow>() is { } window)
        {
            Assert.Contains(window.Object.GetAllInBranch<Text>(), static text => text.Content == "50 gems");
            Press(window.buttonRow.GetAllInBranch<Button>()[pays ? 1 : 0]);
        }

        return buying;
    }

    void StartWithStore()
    {
        StartInCity();
        initialGems = Player.playerWallet.Gems;
        RunUntil(() => IAPController.Instance.hasSuccessfullyInitialized);
    }

    [Fact]
    public void Each_successful_payment_delivers_gems_once_and_a_failed_one_delivers_none()
    {
        StartWithStore();
        // the full price of a bundle must be stored as another product, so that the store can show it
        Assert.Contains(("starter_bundle_parts", ProductType.NonConsumable), IAPController.GetProducts());
        Assert.Equal("<sprite=56> 5", IAPController.Instance.GetStringProductPriceFromStore(PackId));
        Assert.Equal(PurchaseOutcome.Cancelled, WaitForTask(BuyPack(pays: false)).Outcome);
        World.GetSingleton<TestPaymentSettings>().NextPaymentResult = TestPaymentSettings.TestPaymentResult.Declined;
        Assert.Equal(PurchaseOutcome.Failed, WaitForTask(BuyPack()).Outcome);
        AssertPackCount(0);
        World.GetSingleton<TestPaymentSettings>().NextPaymentResult = TestPaymentSettings.TestPaymentResult.Twice;
        Assert.Equal(PurchaseOutcome.Bought, WaitForTask(BuyPack()).Outcome);
        RunSeconds(2);
        AssertPackCount(1);
        World.GetSingleton<TestPaymentSettings>().NextPaymentResult = TestPaymentSettings.TestPaymentResult.Late;
        var late = WaitForTask(BuyPack());
        Assert.Equal(PurchaseOutcome.DeliveredLater, late.Outcome);
        AssertPackCount(1);
        PurchasePopups.ShowError(late).Forget();
        Assert.Equal(StringTables.Get(TextTables.Store, "not_yet_title"), PurchasePopups.ErrorPopupTexts.Title);
        RunUntil(static () => IAPController.Instance.AccountBalanceText.StartsWith("Play money: 0"));
        RunSteps(65 * 60);
        AssertPackCount(2);

        // closes the popup that says before the payment that the practice card is empty
        GoBack();
        var last = BuyPack(pays: false);
        Assert.Equal(PurchaseOutcome.Cancelled, WaitForTask(last).Outcome);
        Assert.False(IAPController.Instance.CanAfford(PackId));
        AssertPackCount(2);
    }

    /// <summary>Pays twice for a product that is sold only once. The first payment hasn't been delivered yet.</summary>
    [Fact]
    public void Paying_again_for_a_pending_product_does_not_charge_the_player_twice()
    {
        StartWithStore();
        World.GetSingleton<TestPaymentSettings>().NextPaymentResult = TestPaymentSettings.TestPaymentResult.Late;
        for (var payments = 0; payments < 2; payments++)
        {
            var buying = IAPController.Instance.InitiatePurchase("starter_bundle");
            PayWithPracticeCard();
            Assert.Equal(PurchaseOutcome.DeliveredLater, WaitForTask(buying).Outcome);
        }

        RunUntil(static () => IAPController.Instance.AccountBalanceText.StartsWith("Play money: 5."));
    }

    /// <summary>
    /// Sets which of the next responses arrive. Each character stands for one: "." arrives, any other is lost. After the first loss, the game signs in again.
    /// </summary>
    void QueueLostResponses(string responses)
    {
        foreach (var response in responses)
            Proxy.NextFaults.Enqueue(response == '.' ? FaultyProxy.Fault.None : FaultyProxy.Fault.ClosedBeforeResponse);
    }

    /// <summary>
    /// The server restarts during a purchase. The game sends four requests: for the prices, the payment, the card's balance and the delivery.
    /// </summary>
    [Theory]
    [InlineData(".x")]
    [InlineData(".x.xx")]
    [InlineData("..x")]
    [InlineData("...x")]
    [InlineData("...x.xx")]
    public void Server_restart_during_a_purchase_neither_loses_nor_repeats_it(string responses)
    {
        StartWithStore();
        QueueLostResponses(responses);
        var buying = BuyPack();
        RunUntil(() => Proxy.NextFaults.Count == 0);
        RestartServer();
        WaitForTask(buying);
        RunSteps(60 * 60);
        AssertPackCount(1);
        Assert.StartsWith("Play money: 5.", IAPController.Instance.AccountBalanceText);
    }

    /// <summary>A purchase for gems whose response is lost, although the server has subtracted the gems.</summary>
    [Fact]
    public void Coins_bought_for_gems_arrive_although_the_response_was_lost()
    {
        StartWithStore();
        WaitForTask(BuyPack());
        RunSeconds(1);
        var coins = Player.playerWallet.Coins;
        QueueLostResponses("x.xx");
        Assert.False(WaitForTask(Player.playerStoreData.PostPurchaseStoreItem("sc_pack_1", null, canFail: true)).isSuccess);
        RunSteps(30 * 60);
        Assert.Equal(initialGems + 50 - 90, Player.playerWallet.Gems);
        Assert.Equal(coins + 1500, Player.playerWallet.Coins);
    }

    [Fact]
    public void Product_paid_before_a_game_restart_is_delivered_after_it()
    {
        StartWithStore();
        World.GetSingleton<TestPaymentSettings>().NextPaymentResult = TestPaymentSettings.TestPaymentResult.Late;
        WaitForTask(BuyPack());
        World.PostToMainThread(HelperCore.ResetGame);
        RunUntilCityLoaded();
        RunUntilPopupOpens(StorePageNames.ExternalPurchases);

        // presses the back key during the animation, which must show the products instead of closing the popup
        RunSteps(20);
        GoBack();
        Assert.True(World.Scenes.Find<ExternalPurchasesPopup>()!.panelInfo.hasEntered);
        GoBack();
        RunUntil(static () => IsCityIdle);
        AssertPackCount(1);
    }

    [Fact]
    public void Purchase_that_arrives_during_a_city_visit_is_presented_once_after_it()
    {
        StartInCityWith(static state => state.playerWallet.busTicket = 1);
        initialGems = Player.playerWallet.Gems;
        RunUntil(static () => IAPController.Instance.hasSuccessfullyInitialized);
        World.GetSingleton<TestPaymentSettings>().NextPaymentResult = TestPaymentSettings.TestPaymentResult.Late;
        WaitForTask(BuyPack());
        VisitOtherCity();
        AssertPackCount(1);
        var parcels = 0;
        EventManager.Instance.AddListener<TriggerOpenPopup>(open => parcels += open.targetPopup == StorePageNames.ExternalPurchases ? 1 : 0);
        GoBack();
        RunUntilPopupOpens(StorePageNames.ExternalPurchases);
        RunSeconds(1.5f);
        GoBack();
        Assert.Equal(1, parcels);
        Assert.True(IsCityIdle);
    }

    /// <summary>The game was killed before it received the response with the products, so it requests them again.</summary>
    [Fact]
    public void Repeated_delivery_request_neither_delivers_twice_nor_resets_seen_offers()
    {
        StartWithStore();
        var bought = WaitForTask(BuyPack());
        Assert.True(WaitForTask(Player.playerStoreData.PostPurchaseStoreItem(PackId, bought.Product!.receipt, canFail: true)).isSuccess);
        Player.playerStoreData.RegisterSeenBannerData("seen");
        World.PostToMainThread(HelperCore.ResetGame);
        RunUntilCityLoaded();
        AssertPackCount(1);
        Assert.Contains("seen", Player.playerStoreData.bannersSeen.Keys);
    }

    [Fact]
    public void Play_money_is_refilled_on_Monday_while_the_game_is_running()
    {
        AdvanceClockTo("Mon 09:54");
        StartWithStore();
        WaitForTask(BuyPack());
        WaitForTask(BuyPack());
        Assert.False(IAPController.Instance.CanAfford(PackId));
        for (var minutes = 0; minutes < 8; minutes++)
            RunSeconds(60);
        Assert.True(IAPController.Instance.CanAfford(PackId));
    }

    [Fact]
    public void Refused_delivery_is_fetched_later_and_play_money_is_refilled_weekly()
    {
        StartWithStore();
        Assert.Equal(PurchaseOutcome.Bought, WaitForTask(BuyPack()).Outcome);

        // lets the server refuse to deliver the products now; the game must fetch them later
        Proxy.RefusedPath = "purchase-store-item";
        Assert.Equal(PurchaseOutcome.DeliveredLater, WaitForTask(BuyPack()).Outcome);
        AssertPackCount(1);
        Proxy.RefusedPath = null;
        RunSteps(30 * 60);
        AssertPackCount(2);
        CloseAutomaticPopups();
        SpendTimeInBackground(TimeSpan.FromDays(7));
        Assert.Equal(PurchaseOutcome.Bought, WaitForTask(BuyPack()).Outcome);
        AssertPackCount(3);
    }
}

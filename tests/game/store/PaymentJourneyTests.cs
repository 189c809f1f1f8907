using Tests.Game.City;
using Tests.Game.Net;
using static Vantor.TestPaymentSettings;

namespace Tests.Game.Purchases;

/// <summary>Tests that each purchase for money is delivered exactly once, whatever fails, and that the player is told about it.</summary>
public sealed class PaymentJourneyTests : CityGameTest
{
    /// <summary>A pack of gems that costs 5 units of play money. A new player has 10.</summary>
    const string PackId = "hc_pack_1";
    const int GemsInPack = 50;

    /// <summary>How the game shows the player's play money after one purchase, which costs 5 of the 10 units.</summary>
    const string BalanceAfterOnePurchase = "Play money: 5.";

    /// <summary>The player's gems before the first purchase.</summary>
    int initialGems;

    /// <summary>Checks how many packs of gems the player has bought, on the server and in the game.</summary>
    void AssertPackCount(int packCount)
    {
        RunUntil(() => Player.playerWallet.Gems == ServerPlayer.playerWallet.Gems);
        Assert.Equal(initialGems + packCount * GemsInPack, Player.playerWallet.Gems);
        Assert.Equal(packCount, Player.playerStoreData.GetAmountPurchased(PackId));
    }

    /// <summary>Buys a pack of gems.</summary>
    /// <param name="paymentResult">The fault that the payment service has, if any.</param>
    PurchaseResult BuyPack(TestPaymentResult paymentResult = TestPaymentResult.None)
    {
        SetNextPaymentResult(paymentResult);
        return WaitForTask(StartPurchase());
    }

    /// <summary>Starts to buy a pack of gems, but cancels the payment.</summary>
    PurchaseResult CancelPurchase() => WaitForTask(StartPurchase(pays: false));

    /// <summary>Starts to buy a pack of gems, and pays or cancels in the payment window. The returned task ends when the purchase has ended.</summary>
    Task<PurchaseResult> StartPurchase(bool pays = true)
    {
        var purchase = IAPController.Instance.InitiatePurchase(PackId);
        RunUntil(() => purchase.IsCompleted || World.Scenes.Find<PaymentWindow>() is { buttonRow.IsActiveInHierarchy: true });

        // the buttons can ignore taps in the first second, which is 60 steps
        RunSteps(70);

        // if the purchase has already failed, there is no window
        if (World.Scenes.Find<PaymentWindow>() is not { } window)
            return purchase;

        Assert.Contains(window.Object.GetAllInBranch<Text>(), static text => text.Content == $"{GemsInPack} gems");
        var buttons = window.buttonRow.GetAllInBranch<Button>();
        var (cancelButton, payButton) = (buttons[0], buttons[1]);
        Press(pays ? payButton : cancelButton);
        return purchase;
    }

    void SetNextPaymentResult(TestPaymentResult result) => World.GetSingleton<TestPaymentSettings>().NextPaymentResult = result;

    void StartWithStore()
    {
        StartInCity();
        WaitForStore();
    }

    /// <summary>Waits until the player can buy products for money.</summary>
    void WaitForStore()
    {
        initialGems = Player.playerWallet.Gems;
        RunUntil(static () => IAPController.Instance.hasSuccessfullyInitialized);
    }

    [Fact]
    public void Each_successful_payment_delivers_gems_once_and_a_failed_one_delivers_none()
    {
        StartWithStore();

        // the full price of a bundle must be stored as another product, so that the store can show it
        Assert.Contains(("starter_bundle_parts", ProductType.NonConsumable), IAPController.GetProducts());

        // the price is shown as the icon of the practice card and the number 5
        Assert.Equal("<sprite=56> 5", IAPController.Instance.GetStringProductPriceFromStore(PackId));

        // neither a cancelled nor a declined payment may deliver anything
        Assert.Equal(PurchaseOutcome.Cancelled, CancelPurchase().Outcome);
        Assert.Equal(PurchaseOutcome.Failed, BuyPack(TestPaymentResult.Declined).Outcome);
        AssertPackCount(0);

        // a payment that is reported twice must deliver one pack
        Assert.Equal(PurchaseOutcome.Bought, BuyPack(TestPaymentResult.Twice).Outcome);
        RunSeconds(2);
        AssertPackCount(1);

        // a late payment doesn't deliver its pack at once, so a popup must tell the player to wait
        var lateResult = BuyPack(TestPaymentResult.Late);
        Assert.Equal(PurchaseOutcome.DeliveredLater, lateResult.Outcome);
        AssertPackCount(1);
        PurchasePopups.ShowError(lateResult).Forget();
        Assert.Equal(StringTables.Get(TextTables.Store, "not_yet_title"), PurchasePopups.ErrorPopupTexts.Title);

        // the player has paid for two packs, which used up the play money. The second one must arrive within 65 seconds
        RunUntil(static () => IAPController.Instance.AccountBalanceText.StartsWith("Play money: 0"));
        RunSteps(65 * GameTime.StepsPerSecond);
        AssertPackCount(2);

        // closes the popup, and cancels the purchase of a third pack, which the player can't afford
        GoBack();
        Assert.Equal(PurchaseOutcome.Cancelled, CancelPurchase().Outcome);
        Assert.False(IAPController.Instance.CanAfford(PackId));
        AssertPackCount(2);
    }

    [Fact]
    public void Paying_again_for_a_pending_product_does_not_charge_the_player_twice()
    {
        StartWithStore();
        SetNextPaymentResult(TestPaymentResult.Late);

        // the player can buy this bundle only once, but pays for it again before it is delivered
        for (var payments = 0; payments < 2; payments++)
        {
            var purchase = IAPController.Instance.InitiatePurchase("starter_bundle");
            PayWithPracticeCard();
            Assert.Equal(PurchaseOutcome.DeliveredLater, WaitForTask(purchase).Outcome);
        }

        RunUntil(static () => IAPController.Instance.AccountBalanceText.StartsWith(BalanceAfterOnePurchase));
    }

    /// <summary>Loses the response to a request, which the game then repeats.</summary>
    /// <param name="earlierRequests">How many other requests the game sends before. Their responses arrive.</param>
    /// <param name="lossCount">How often the response to the request is lost.</param>
    void LoseResponse(int earlierRequests, int lossCount)
    {
        for (var request = 0; request < earlierRequests; request++)
            Proxy.NextFaults.Enqueue(FaultyProxy.Fault.None);
        Proxy.NextFaults.Enqueue(FaultyProxy.Fault.ClosedBeforeResponse);

        // the game signs in again before it repeats the request for the first time
        var repeatsToFail = lossCount - 1;
        if (repeatsToFail > 0)
            Proxy.NextFaults.Enqueue(FaultyProxy.Fault.None);
        for (var repeat = 0; repeat < repeatsToFail; repeat++)
            Proxy.NextFaults.Enqueue(FaultyProxy.Fault.ClosedBeforeResponse);
    }

    /// <summary>The requests that the game sends for a purchase, in their order.</summary>
    public enum PurchaseStep
    {
        LoadPrices,
        Pay,
        LoadBalance,
        Deliver,
    }

    /// <param name="lostStep">The request whose response is lost.</param>
    /// <param name="lossCount">How often this response is lost.</param>
    [Theory]
    [InlineData(PurchaseStep.Pay, 1)]
    [InlineData(PurchaseStep.Pay, 3)]
    [InlineData(PurchaseStep.LoadBalance, 1)]
    [InlineData(PurchaseStep.Deliver, 1)]
    [InlineData(PurchaseStep.Deliver, 3)]
    public void Server_restart_during_a_purchase_neither_loses_nor_repeats_it(PurchaseStep lostStep, int lossCount)
    {
        StartWithStore();
        LoseResponse(earlierRequests: (int)lostStep, lossCount);
        var purchase = StartPurchase();

        // restarts the server as soon as the response is lost for the last time
        RunUntil(() => Proxy.NextFaults.Count == 0);
        RestartServer();
        WaitForTask(purchase);

        // the game may need a minute to deliver the pack
        RunSteps(60 * GameTime.StepsPerSecond);
        AssertPackCount(1);
        Assert.StartsWith(BalanceAfterOnePurchase, IAPController.Instance.AccountBalanceText);
    }

    [Fact]
    public void Coins_bought_for_gems_arrive_although_the_response_was_lost()
    {
        const int coinPackPriceInGems = 90, coinsInPack = 1500;

        // the player first buys gems, because a new player has too few for the coins
        StartWithStore();
        BuyPack();
        RunSeconds(1);
        var expectedGems = initialGems + GemsInPack - coinPackPriceInGems;
        var expectedCoins = Player.playerWallet.Coins + coinsInPack;

        // buys the coins, but loses the response three times, after which the game gives up
        LoseResponse(earlierRequests: 0, lossCount: 3);
        var purchase = WaitForTask(Player.playerStoreData.PostPurchaseStoreItem("sc_pack_1", receipt: null, canFail: true));
        Assert.False(purchase.isSuccess);

        // half a minute later, the player must have paid once and received the coins
        RunSteps(30 * GameTime.StepsPerSecond);
        Assert.Equal(expectedGems, Player.playerWallet.Gems);
        Assert.Equal(expectedCoins, Player.playerWallet.Coins);
    }

    [Fact]
    public void Product_paid_before_a_game_restart_is_delivered_after_it()
    {
        StartWithStore();
        BuyPack(TestPaymentResult.Late);

        // restarts the game before the pack is delivered. After that, a popup shows a closed parcel with the delivered pack
        ReopenGame();
        RunUntilCityLoaded();
        RunUntilPopupOpens(StorePageNames.ExternalPurchases);

        // pressing the back key at once must open the parcel instead of closing the popup
        RunSteps(20);
        GoBack();
        var parcelContents = World.Scenes.Find<ExternalPurchasesPopup>()!.panelInfo;
        Assert.True(parcelContents.hasEntered);

        // the second press closes the popup
        GoBack();
        RunUntil(static () => IsCityIdle);
        AssertPackCount(1);
    }

    [Fact]
    public void Purchase_that_arrives_during_a_city_visit_is_presented_once_after_it()
    {
        // the player needs a bus ticket to visit another city
        StartInCityWith(static player => player.playerWallet.busTicket = 1);
        WaitForStore();
        BuyPack(TestPaymentResult.Late);

        // the pack arrives during the visit
        VisitOtherCity();
        AssertPackCount(1);

        // the popup about the purchase opens when the player returns, and only once
        var openedPopups = new List<string>();
        EventManager.Instance.AddListener<TriggerOpenPopup>(open => openedPopups.Add(open.targetPopup));
        GoBack();
        RunUntilPopupOpens(StorePageNames.ExternalPurchases);
        RunSeconds(1.5f);
        GoBack();
        Assert.Single(openedPopups, StorePageNames.ExternalPurchases);
        Assert.True(IsCityIdle);
    }

    [Fact]
    public void Repeated_delivery_request_neither_delivers_twice_nor_resets_seen_offers()
    {
        StartWithStore();

        // buys a pack, and requests its delivery again, as the game does if it was closed before the response arrived
        var receipt = BuyPack().Product!.receipt;
        var repeatedDelivery = WaitForTask(Player.playerStoreData.PostPurchaseStoreItem(PackId, receipt, canFail: true));
        Assert.True(repeatedDelivery.isSuccess);

        // the player sees an offer, which the game must remember after a restart
        Player.playerStoreData.RegisterSeenBannerData("seen offer");
        ReopenGame();
        RunUntilCityLoaded();
        AssertPackCount(1);
        Assert.Contains("seen offer", Player.playerStoreData.bannersSeen.Keys);
    }

    [Fact]
    public void Play_money_is_refilled_on_Monday_while_the_game_is_running()
    {
        // the money is refilled at 10:00
        AdvanceClockTo("Mon 09:54");
        StartWithStore();

        // the player spends all play money, which is enough for two packs
        BuyPack();
        BuyPack();
        Assert.False(IAPController.Instance.CanAfford(PackId));

        // eight minutes later, it is after 10:00
        for (var minutes = 0; minutes < 8; minutes++)
            RunSeconds(60);
        Assert.True(IAPController.Instance.CanAfford(PackId));
    }

    [Fact]
    public void Refused_delivery_is_fetched_later_and_play_money_is_refilled_weekly()
    {
        StartWithStore();
        Assert.Equal(PurchaseOutcome.Bought, BuyPack().Outcome);

        // the server accepts the payment for a second pack, but refuses the request to deliver it
        Proxy.RefusedPath = "purchase-store-item";
        Assert.Equal(PurchaseOutcome.DeliveredLater, BuyPack().Outcome);
        AssertPackCount(1);

        // when the server accepts this request again, the game must get the pack within half a minute
        Proxy.RefusedPath = null;
        RunSteps(30 * GameTime.StepsPerSecond);
        AssertPackCount(2);

        // the two packs have cost all play money. A week later, there must be enough for another one
        CloseAutomaticPopups();
        SpendTimeInBackground(TimeSpan.FromDays(7));
        Assert.Equal(PurchaseOutcome.Bought, BuyPack().Outcome);
        AssertPackCount(3);
    }
}

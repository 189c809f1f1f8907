using Tests.Game.City;
using static Vantor.TestPaymentSettings;

namespace Tests.Game.Purchases;

/// <summary>Tests that purchases from offers in the city are delivered exactly once, whether the payment, the game or the server is interrupted.</summary>
public sealed class OfferJourneyTests() : CityGameTest(SamplePlayerProgress.Full)
{
    /// <summary>Buys a product, although the payment or the responses of the server can be faulty.</summary>
    /// <param name="lostResponses">How many responses are lost after the player has paid. If there are any, the server also restarts.</param>
    /// <param name="building">The slot of a building for which the product is, or null if it isn't for a slot.</param>
    void BuyWithFaults(string productId, TestPaymentResult paymentResult, int lostResponses, BuildingPurchaseParameters? building = null)
    {
        RunUntil(static () => IAPController.Instance.hasSuccessfullyInitialized);
        World.GetSingleton<TestPaymentSettings>().NextPaymentResult = paymentResult;
        var purchase = IAPController.Instance.InitiatePurchase(productId, building);
        PayWithPracticeCard();

        if (lostResponses > 0)
        {
            LoseNextResponses(lostResponses);
            RestartServer();
        }

        WaitForTask(purchase);
        RunSeconds(1);
    }

    /// <summary>Waits until the server has received this number of requests. The game gets no response to them.</summary>
    void LoseNextResponses(int count)
    {
        FailNextRequests(count);
        RunUntil(() => Proxy.NextFaults.Count == 0);
    }

    /// <summary>Restarts the game and waits for the city.</summary>
    void RestartGame()
    {
        ReopenGame();
        WaitForCityAndClosePopups();
        RunSeconds(2);
    }

    [Theory]
    [InlineData(TestPaymentResult.None, 0)] // nothing goes wrong
    [InlineData(TestPaymentResult.Late, 0)] // each product is delivered later
    [InlineData(TestPaymentResult.Twice, 0)] // each payment is reported twice
    [InlineData(TestPaymentResult.None, 1)]
    [InlineData(TestPaymentResult.None, 2)]
    public void Offer_purchases_are_delivered_once_despite_late_payments_or_lost_responses(TestPaymentResult paymentResult, int lostResponses)
    {
        StartGame();
        WaitForCityAndClosePopups();

        // buys a manager, and a golden look for the vehicle in the second slot of the garage
        var garage = RuntimeAssembleScriptable.GetHall(FrameType.VEHICLE);
        var secondSlot = new BuildingPurchaseParameters { playerBuildingId = garage.Data.playerBuildingId, slotNumber = 2 };
        BuyWithFaults("pawnshop_manager", paymentResult, lostResponses);
        BuyWithFaults("golden_skin_vehicle", paymentResult, lostResponses, secondSlot);
        RestartGame();

        // the manager must have been hired once, for three days
        var manager = ServerPlayer.playerBuffs.pawnshopManager;
        Assert.Equal(1, manager.hasBoughtCounter);
        Assert.Equal(TimeSpan.FromDays(3), manager.expirationDate - manager.hiredOn);

        // only the vehicle in the second slot must have the golden look
        WaitForTask(garage.Load());
        Assert.Equal([false, true], garage.Data.slots!.Select(static slot => slot.goldenPurchased));
        Assert.DoesNotContain(garage.Data.slots!, static slot => slot.isGoldenOfferPending);

        // waits three weeks, because the practice card has no money left until then
        SpendTimeInBackground(TimeSpan.FromDays(21));

        // buys the contents of a piggy bank, and the removal of ads
        const int savedGems = 93;
        GivePiggyBank(savedGems);
        var expectedGems = Player.playerWallet.Gems + savedGems;
        BuyWithFaults("piggy_small", paymentResult, lostResponses);
        BuyWithFaults("remove_ads", paymentResult, lostResponses);
        RestartGame();

        // the player must have got both
        Assert.Equal(expectedGems, ServerPlayer.playerWallet.Gems);
        Assert.True(ServerPlayer.playerWallet.piggyBank.bought);
        Assert.True(ServerPlayer.playerWallet.hasDisabledInterstitials);
        Assert.Equal(ServerPlayer.playerWallet.Gems, Player.playerWallet.Gems);
    }

    /// <summary>Gives the player a piggy bank that contains gems, and restarts the game.</summary>
    void GivePiggyBank(int savedGems)
    {
        // changes a copy of the player's data, and then stores it on the server
        var player = ServerPlayer;
        player.playerWallet.piggyBank = new()
        {
            piggyId = "small",
            currentAmount = savedGems,
            dateStarted = GameTimeController.GetServerCurrentTime().AddDays(-1),
        };
        WaitForTask(SendAsStaff("save-full-game-state", GameJson.Serialize(player)));
        RestartGame();
    }
}

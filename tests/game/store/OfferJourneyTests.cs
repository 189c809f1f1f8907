using Tests.Game.City;
using Tests.Game.Net;

namespace Tests.Game.Purchases;

/// <summary>Tests that purchases from offers in the city are delivered exactly once, whether the payment, the game or the server is interrupted.</summary>
public sealed class OfferJourneyTests() : CityGameTest(SamplePlayerProgress.Full)
{
    void BuyWithFaults(string productId, TestPaymentSettings.TestPaymentResult paymentResult, int lostResponses, BuildingPurchaseParameters? building = null)
    {
        RunUntil(static () => IAPController.Instance.hasSuccessfullyInitialized);
        World.GetSingleton<TestPaymentSettings>().NextPaymentResult = paymentResult;
        var buying = IAPController.Instance.InitiatePurchase(productId, building);
        PayWithPracticeCard();
        for (var left = lostResponses; left > 0; left--)
            Proxy.NextFaults.Enqueue(FaultyProxy.Fault.ClosedBeforeResponse);
        if (lostResponses > 0)
        {
            RunUntil(() => Proxy.NextFaults.Count == 0);
            RestartServer();
        }

        WaitForTask(buying);
        RunSeconds(1);
    }

    /// <summary>Restarts the game and waits for the city.</summary>
    void RestartGame()
    {
        World.PostToMainThread(HelperCore.ResetGame);
        WaitForCityAndClosePopups();
        RunSeconds(2);
    }

    [Theory]
    [InlineData(TestPaymentSettings.TestPaymentResult.None, 0)]
    [InlineData(TestPaymentSettings.TestPaymentResult.Late, 0)]
    [InlineData(TestPaymentSettings.TestPaymentResult.Twice, 0)]
    [InlineData(TestPaymentSettings.TestPaymentResult.None, 1)]
    [InlineData(TestPaymentSettings.TestPaymentResult.None, 2)]
    public void Offer_purchases_are_delivered_once_despite_late_payments_or_lost_responses(TestPaymentSettings.TestPaymentResult paymentResult,
        int lostResponses)
    {
        StartGame();
        WaitForCityAndClosePopups();
        var garage = RuntimeAssembleScriptable.GetHall(FrameType.VEHICLE);
        BuyWithFaults("pawnshop_manager", paymentResult, lostResponses);
        BuyWithFaults("golden_skin_vehicle", paymentResult, lostResponses, new() { playerBuildingId = garage.Data.playerBuildingId, slotNumber = 2 });
        RestartGame();
        Assert.Equal((1, TimeSpan.FromDays(3)),
            ServerPlayer.playerBuffs.pawnshopManager is var ava ? (ava.hasBoughtCounter, ava.expirationDate - ava.hiredOn) : default);
        WaitForTask(garage.Load());
        Assert.Equal([false, true], garage.Data.slots!.Select(static slot => slot.goldenPurchased));
        Assert.DoesNotContain(garage.Data.slots!, static slot => slot.isGoldenOfferPending);

        // stays away for three weeks, after which the practice card has money again
        SpendTimeInBackground(TimeSpan.FromDays(21));
        var state = ServerPlayer;
        state.playerWallet.piggyBank = new() { piggyId = "small", currentAmount = 93, dateStarted = GameTimeController.GetServerCurrentTime().AddDays(-1) };
        WaitForTask(SendAsStaff("save-full-game-state", GameJson.Serialize(state)));
        RestartGame();
        var gems = Player.playerWallet.Gems;
        BuyWithFaults("piggy_small", paymentResult, lostResponses);
        BuyWithFaults("remove_ads", paymentResult, lostResponses);
        RestartGame();
        Assert.Equal(gems + 93, ServerPlayer.playerWallet.Gems);
        Assert.True(ServerPlayer.playerWallet.piggyBank.bought);
        Assert.True(ServerPlayer.playerWallet.hasDisabledInterstitials);
        Assert.Equal(ServerPlayer.playerWallet.Gems, Player.playerWallet.Gems);
    }
}

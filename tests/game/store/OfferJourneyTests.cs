using Tests.Game.City;
using Tests.Game.Net;

namespace Tests.Game.Purchases;

/// <summary>Tests that purchases from offers in the city are delivered exactly once, whether the payment, the game or the server is interrupted.</summary>
public sealed class OfferJourneyTests() : CityGameTest(SampleProgress.Full)
{
    void Buy(string productId, TestPaymentSettings.TestPaymentResult paymentResult, int lostResponses, BuildingPurchaseParameters? building = null)
    {
        RunUntil(static () => IAPController.Instance.hasSuccessfullyInitialized);
        World.GetSingleton<TestPaymentSettings>().NextResult = paymentResult;
        var buying = IAPController.Instance.InitiatePurchase(productId, building);
        PayWithPracticeCard();
        for (var left = lostResponses; left > 0; left--)
            Proxy.Faults.Enqueue(FaultyProxy.Fault.Cut);
        if (lostResponses > 0)
        {
            RunUntil(() => Proxy.Faults.Count == 0);
            RestartServer();
        }
        Run(buying);
        RunSteps(60);
    }

    /// <summary>Restarts the game and waits for the city.</summary>
    void Restart()
    {
        World.Post(HelperCore.ResetGame);
        WaitForCityAndClosePopups();
        RunSteps(120);
    }

    [Theory]
    [InlineData(TestPaymentSettings.TestPaymentResult.None, 0)]
    [InlineData(TestPaymentSettings.TestPaymentResult.Late, 0)]
    [InlineData(TestPaymentSettings.TestPaymentResult.Twice, 0)]
    [InlineData(TestPaymentSettings.TestPaymentResult.None, 1)]
    [InlineData(TestPaymentSettings.TestPaymentResult.None, 2)]
    public void Help_gold_gems_and_peace(TestPaymentSettings.TestPaymentResult paymentResult, int lostResponses)
    {
        Start();
        WaitForCityAndClosePopups();
        var garage = RuntimeAssembleScriptable.GetHall(FrameType.VEHICLE);
        Buy("pawnshop_manager", paymentResult, lostResponses);
        Buy("golden_skin_vehicle", paymentResult, lostResponses, new() { playerBuildingId = garage.Data.playerBuildingId, slotNumber = 2 });
        Restart();
        Assert.Equal((1, TimeSpan.FromDays(3)),
            ServerPlayer.playerBuffs.pawnshopManager is var ava ? (ava.hasBoughtCounter, ava.expirationDate - ava.hiredOn) : default);
        Run(garage.Load());
        Assert.Equal([false, true], garage.Data.slots!.Select(static slot => slot.goldenPurchased));
        Assert.DoesNotContain(garage.Data.slots!, static slot => slot.isGoldenOfferPending);

        // stays away for three weeks, after which the practice card has money again
        SpendTimeInBackground(TimeSpan.FromDays(21));
        var state = ServerPlayer;
        state.playerWallet.piggyBank = new() { piggyId = "small", currentAmount = 93, dateStarted = GameTimeController.GetServerCurrentTime().AddDays(-1) };
        Run(SendAsStaff("save-full-game-state", GameJson.Write(state)));
        Restart();
        var gems = Player.playerWallet.hc;
        Buy("piggy_small", paymentResult, lostResponses);
        Buy("remove_ads", paymentResult, lostResponses);
        Restart();
        Assert.Equal((gems + 93, true, true),
            (ServerPlayer.playerWallet.hc, ServerPlayer.playerWallet.piggyBank.bought, ServerPlayer.playerWallet.hasDisabledInterstitials));
        Assert.Equal(ServerPlayer.playerWallet.hc, Player.playerWallet.hc);
    }
}

using Tests.Game.City;
using Tests.Game.Net;

namespace Tests.Game.Purchases;

/// <summary>Tests that purchases from the city's offers are delivered exactly once, even if a payment, the game or the server is interrupted.</summary>
public sealed class OfferJourneyTests() : CityGameTest(SampleProgress.Full)
{
    void Buy(string product, PaymentTrial.End end, int lostAnswers, BuildingPurchaseParameters? building = null)
    {
        RunUntil(static () => IAPController.Instance.hasSuccessfullyInitialized);
        World.Slot<PaymentTrial>().Next = end;
        var buying = IAPController.Instance.InitiatePurchase(product, building);
        Pay();
        for (var left = lostAnswers; left > 0; left--)
            Proxy.Faults.Enqueue(FaultyProxy.Fault.Cut);
        if (lostAnswers > 0)
        {
            RunUntil(() => Proxy.Faults.Count == 0);
            RestartServer();
        }
        Run(buying);
        Rest(60);
    }

    /// <summary>Restarts the game immediately.</summary>
    void Restart()
    {
        World.Post(HelperCore.ResetGame);
        Arrive();
        Rest(120);
    }

    [Theory]
    [InlineData(PaymentTrial.End.None, 0)]
    [InlineData(PaymentTrial.End.Late, 0)]
    [InlineData(PaymentTrial.End.Twice, 0)]
    [InlineData(PaymentTrial.End.None, 1)]
    [InlineData(PaymentTrial.End.None, 2)]
    public void Help_gold_gems_and_peace(PaymentTrial.End end, int lostAnswers)
    {
        Start();
        Arrive();
        var garage = RuntimeAssembleScriptable.Of(FrameType.VEHICLE);
        Buy("pawnshop_manager", end, lostAnswers);
        Buy("golden_skin_vehicle", end, lostAnswers, new() { playerBuildingId = garage.Data.playerBuildingId, slotNumber = 2 });
        Restart();
        Assert.Equal((1, TimeSpan.FromDays(3)), Server.playerBuffs.pawnshopManager is var ava ? (ava.hasBoughtCounter, ava.expirationDate - ava.hiredOn) : default);
        Run(garage.Load());
        Assert.Equal([false, true], garage.Data.slots!.Select(static slot => slot.goldenPurchased));
        Assert.DoesNotContain(garage.Data.slots!, static slot => slot.isGoldenOfferPending);

        // after three weeks, the practice card has money again
        LeaveFor(TimeSpan.FromDays(21));
        var state = Server;
        state.playerWallet.piggyBank = new() { piggyId = "small", currentAmount = 93, dateStarted = GameTimeController.GetServerCurrentTime().AddDays(-1) };
        Run(AskStaff("save-full-game-state", GameJson.Write(state)));
        Restart();
        var gems = Player.playerWallet.hc;
        Buy("piggy_small", end, lostAnswers);
        Buy("remove_ads", end, lostAnswers);
        Restart();
        Assert.Equal((gems + 93, true, true), (Server.playerWallet.hc, Server.playerWallet.piggyBank.bought, Server.playerWallet.hasDisabledInterstitials));
        Assert.Equal(Server.playerWallet.hc, Player.playerWallet.hc);
    }
}

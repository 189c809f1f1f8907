using static Vantor.EndpointType;

namespace Tests.Server.Piggies;

public sealed class PiggyTests : OperationsTest
{
    readonly PiggyBankEndpoints piggyBankEndpoints = new(settings);

    PiggyBankData PiggyBank => Player.Wallet.piggyBank;

    void VisitAtLevel(int playerLevel = 7)
    {
        Player.Status.level = playerLevel;
        piggyBankEndpoints.UpdateAfterEachRequest(Player, Now);
    }

    void FinishAuctions(int auctionCount)
    {
        for (var auction = 0; auction < auctionCount; auction++)
            piggyBankEndpoints.HandleEvent(Player, new AuctionFinishedEvent("", "", 0, [], 0), Now);
    }

    PaymentResponse PayForProduct(string productId) => SendRequest<PaymentResponse>("store/pay", new ChargePlayerRequest { storeProductId = productId });

    [Fact]
    public void Piggy_bank_grows_with_each_auction_and_pays_its_gems_once()
    {
        VisitAtLevel(6);
        Assert.Null(PiggyBank.piggyId);
        VisitAtLevel();
        FinishAuctions(8);
        Assert.Equal(("small", 56, PaymentProblem.NOT_FOR_SALE), (PiggyBank.piggyId, PiggyBank.currentAmount, PayForProduct("piggy_small").problem));
        FinishAuctions(1);
        Assert.Equal(PaymentProblem.NOT_FOR_SALE, PayForProduct("piggy_big").problem);
        // starts the payment just after the piggy bank's week has ended
        Now = PiggyBank.dateStarted!.Value.AddDays(7).AddMinutes(1);
        var order = PayForProduct("piggy_small").order!;
        // the piggy bank's week is over, so it can neither be filled nor bought any more
        FinishAuctions(3);
        Assert.Equal(PaymentProblem.NOT_FOR_SALE, PayForProduct("piggy_small").problem);
        var gems = Player.Wallet.hc;
        for (var time = 0; time < 2; time++)
            SendRequest<GameResponseBase>(PostPurchaseStoreItem, new { order.gameProductId, order.receipt });
        Assert.Equal(gems + 63, Player.Wallet.hc);

        Now = Now.AddHours(23);
        VisitAtLevel();
        Assert.True(PiggyBank.bought);
        Now = Now.AddHours(1);
        VisitAtLevel(18);
        Assert.Equal(("big", 0), (PiggyBank.piggyId, PiggyBank.currentAmount));
    }

    [Theory]
    [InlineData(14, false)]
    [InlineData(15, true)]
    public void Only_a_full_piggy_bank_is_kept_after_its_week_has_ended(int auctionCount, bool isKept)
    {
        VisitAtLevel();
        FinishAuctions(auctionCount);
        Assert.Equal(Math.Min(100, auctionCount * 7), PiggyBank.currentAmount);
        Now = Now.AddDays(8);
        VisitAtLevel();
        Assert.Equal(isKept, PiggyBank.currentAmount == 100);
        if (!isKept)
            return;
        for (var time = 0; time < 2; time++)
            SendRequest<GameResponseBase>(PostPiggyDismissPiggy);
        Assert.Equal(PaymentProblem.NOT_FOR_SALE, PayForProduct("piggy_small").problem);
    }
}

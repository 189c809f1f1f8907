using static Vantor.EndpointType;

namespace Tests.Server.Piggies;

public sealed class PiggyTests : OperationsTest
{
    readonly PiggyBankEndpoints family = new(settings);

    PiggyBankData Pig => Player.Wallet.piggyBank;

    void Come(int playerLevel = 7)
    {
        Player.Status.level = playerLevel;
        family.AfterOperation(Player, Now);
    }

    void Feed(int auctionCount)
    {
        for (var auction = 0; auction < auctionCount; auction++)
            family.HandleEvent(Player, new AuctionFinishedEvent("", "", 0, [], 0), Now);
    }

    PayResponse Pay(string productId) => SendRequest<PayResponse>("store/pay", new PayRequest { storeProductId = productId });

    [Fact]
    public void A_pig_grows_with_each_auction_and_pays_once_what_was_in_it_when_it_was_paid_for()
    {
        Come(6);
        Assert.Null(Pig.piggyId);
        Come();
        Feed(8);
        Assert.Equal(("small", 56, PaymentProblem.NOT_FOR_SALE), (Pig.piggyId, Pig.currentAmount, Pay("piggy_small").problem));
        Feed(1);
        Assert.Equal(PaymentProblem.NOT_FOR_SALE, Pay("piggy_big").problem);
        // starts the payment just after the piggy bank's week has ended
        Now = Pig.dateStarted!.Value.AddDays(7).AddMinutes(1);
        var order = Pay("piggy_small").order!;
        // the piggy bank's week is over, so it can neither be filled nor bought any more
        Feed(3);
        Assert.Equal(PaymentProblem.NOT_FOR_SALE, Pay("piggy_small").problem);
        var gems = Player.Wallet.hc;
        for (var time = 0; time < 2; time++)
            SendRequest<GameResponseBase>(PostPurchaseStoreItem, new { order.gameProductId, order.receipt });
        Assert.Equal(gems + 63, Player.Wallet.hc);

        Now = Now.AddHours(23);
        Come();
        Assert.True(Pig.bought);
        Now = Now.AddHours(1);
        Come(18);
        Assert.Equal(("big", 0), (Pig.piggyId, Pig.currentAmount));
    }

    [Theory]
    [InlineData(14, false)]
    [InlineData(15, true)]
    public void Only_a_full_one_waits_for_a_last_chance_when_its_week_is_over(int auctionCount, bool isKept)
    {
        Come();
        Feed(auctionCount);
        Assert.Equal(Math.Min(100, auctionCount * 7), Pig.currentAmount);
        Now = Now.AddDays(8);
        Come();
        Assert.Equal(isKept, Pig.currentAmount == 100);
        if (!isKept)
            return;
        for (var time = 0; time < 2; time++)
            SendRequest<GameResponseBase>(PostPiggyDismissPiggy);
        Assert.Equal(PaymentProblem.NOT_FOR_SALE, Pay("piggy_small").problem);
    }
}

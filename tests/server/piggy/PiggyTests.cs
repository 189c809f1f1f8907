using static Vantor.EndpointType;

namespace Tests.Server.Piggies;

public sealed class PiggyTests : OperationsTest
{
    /// <summary>How many gems each auction puts into the small piggy bank.</summary>
    const int GemsPerAuction = 7;

    readonly PiggyBankEndpoints piggyBankEndpoints = new(settings);

    PiggyBankData PiggyBank => Player.Wallet.piggyBank;

    /// <summary>Updates the piggy bank, as after each request of a player with this level. From level 7, the player gets the small one.</summary>
    void UpdatePiggyBank(int playerLevel = 7)
    {
        Player.Status.level = playerLevel;
        piggyBankEndpoints.UpdateAfterEachRequest(Player, Now);
    }

    void FinishAuctions(int auctionCount)
    {
        for (var auction = 0; auction < auctionCount; auction++)
            piggyBankEndpoints.HandleEvent(Player, new AuctionFinishedEvent(AuctionId: "", PinId: "", UnitsWon: 0, WonItems: [], Profit: 0), Now);
    }

    PaymentResponse PayForProduct(string productId) => SendRequest<PaymentResponse>("store/pay", new ChargePlayerRequest { storeProductId = productId });

    void AssertNotForSale(string productId) => Assert.Equal(PaymentProblem.NOT_FOR_SALE, PayForProduct(productId).problem);

    [Fact]
    public void Piggy_bank_grows_with_each_auction_and_pays_its_gems_once()
    {
        // at level 6, the player has no piggy bank yet
        UpdatePiggyBank(playerLevel: 6);
        Assert.Null(PiggyBank.piggyId);

        // the small piggy bank can be bought when it contains at least 60 gems
        UpdatePiggyBank();
        FinishAuctions(8);
        Assert.Equal("small", PiggyBank.piggyId);
        Assert.Equal(8 * GemsPerAuction, PiggyBank.currentAmount);
        AssertNotForSale("piggy_small");

        // after the ninth auction, there are enough gems, but the player can't buy the big piggy bank instead
        FinishAuctions(1);
        AssertNotForSale("piggy_big");

        // a minute after its week has ended, the player can still pay for it, because the payment may have begun before
        Now = PiggyBank.dateStarted!.Value.AddDays(7).AddMinutes(1);
        var order = PayForProduct("piggy_small").order!;

        // the paid piggy bank can neither be filled nor bought again
        FinishAuctions(3);
        AssertNotForSale("piggy_small");

        // the player gets the gems, but not again with the repeated request
        var gemsBefore = Player.Wallet.Gems;
        for (var time = 0; time < 2; time++)
            SendRequest<GameResponseBase>(PostPurchaseStoreItem, new { order.gameProductId, order.receipt });
        Assert.Equal(gemsBefore + 9 * GemsPerAuction, Player.Wallet.Gems);

        // after 23 hours, the bought piggy bank is still there; after a whole day, a new one replaces it
        Now = Now.AddHours(23);
        UpdatePiggyBank(playerLevel: 18);
        Assert.True(PiggyBank.bought);
        Now = Now.AddHours(1);
        UpdatePiggyBank(playerLevel: 18);
        Assert.Equal("big", PiggyBank.piggyId);
        Assert.Equal(0, PiggyBank.currentAmount);
    }

    [Fact]
    public void Piggy_bank_that_is_not_full_disappears_after_its_week()
    {
        // the player gets a piggy bank, which isn't quite full after 14 auctions
        UpdatePiggyBank();
        FinishAuctions(14);
        Assert.Equal(14 * GemsPerAuction, PiggyBank.currentAmount);

        // a day after the end of its week, an empty one has replaced it
        Now = Now.AddDays(8);
        UpdatePiggyBank();
        Assert.Equal(0, PiggyBank.currentAmount);
    }

    [Fact]
    public void Full_piggy_bank_is_kept_after_its_week_until_the_player_dismisses_it()
    {
        const int capacity = 100;

        // the player gets a piggy bank, which is full after 15 auctions
        UpdatePiggyBank();
        FinishAuctions(15);
        Assert.Equal(capacity, PiggyBank.currentAmount);

        // a day after the end of its week, it is still there
        Now = Now.AddDays(8);
        UpdatePiggyBank();
        Assert.Equal(capacity, PiggyBank.currentAmount);

        // the player decides not to buy it, so it isn't for sale any more; the request may be repeated
        SendRequest<GameResponseBase>(PostPiggyDismissPiggy);
        SendRequest<GameResponseBase>(PostPiggyDismissPiggy);
        AssertNotForSale("piggy_small");
    }
}

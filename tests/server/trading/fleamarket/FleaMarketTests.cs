using static Vantor.EndpointType;

namespace Tests.Server;

public sealed class FleaMarketTests : OperationsTest
{
    /// <summary>How much the glass at the first stall is worth in coins. The seller always accepts this, and never less than half.</summary>
    const int GlassValue = 80;

    const int StallCount = 7;

    const int InitialCoins = 100_000;

    readonly string marketId;

    public FleaMarketTests()
    {
        marketId = OpenBuilding("fleamarket_path", level: 5);
        Player.Wallet.Coins = InitialCoins;
    }

    /// <summary>The flea market as the server stores it. Reading it doesn't start a new day.</summary>
    FleaMarketBuildingState StoredMarket => Player.Get<FleaMarketsRecord>().places[0];

    /// <summary>Enters the flea market. On a new day, this replaces the sellers.</summary>
    FleaMarketData EnterMarket() => SendRequest<ResponseFleaMarket>(GetFleaMarketFair, headers: new { playerBuildingId = marketId }).playerFleaMarket!;

    /// <summary>Enters the flea market, and returns the ids of the offers at all stalls.</summary>
    string[] GetOfferIds() => [.. EnterMarket().slots.Select(static stall => stall.offerId)];

    int CountOpenStalls() => EnterMarket().slots.Count(static stall => stall.IsOpen);

    ResponseBargainFleaMarket Bargain(string offerId, params FleaMarketBagainOfferData[] payment) =>
        SendRequest<ResponseBargainFleaMarket>(PostFleaMarketAttemptBargain, new { playerBuildingId = marketId, offerId, bargain = payment });

    static FleaMarketBagainOfferData CreateCoinPayment(int amount) => new() { bargainType = EnumType.CURRENCY, bargainSubType = "SC", amount = amount };

    static FleaMarketBagainOfferData CreateItemPayment(string playerItemId) =>
        new() { bargainType = EnumType.ITEM, bargainSubType = playerItemId, amount = 1 };

    /// <summary>Returns the stall whose seller offers a glass, and makes the seller ask for tools. What a seller asks for is worth more than usual, so
    /// payments with other goods now have their normal value.</summary>
    FleaMarketSlotData PrepareGlassStall()
    {
        EnterMarket();
        var stall = StoredMarket.slots[0];
        stall.request = CurrencyType.TOOL;
        return stall;
    }

    [Fact]
    public void Flea_market_seller_accepts_the_full_price_and_refuses_less_than_half()
    {
        var stall = PrepareGlassStall();
        Assert.Equal("GLASS", stall.offer![0].bargainSubType);
        var glassBefore = Player.Wallet.GetAmountMaterial(CurrencyType.GLASS);
        var experienceBefore = Player.Status.experience;

        // the player offers a bit less than half of the price
        var lowPayment = CreateCoinPayment(GlassValue / 2 - 1);
        Assert.Equal(BargainState.FAILED, Bargain(stall.offerId, lowPayment).bargainResult);

        // the player offers nothing, which doesn't count as an attempt
        Assert.Equal(BargainState.NONE, Bargain(stall.offerId).bargainResult);
        Assert.Equal(1, stall.attempts);
        Assert.Equal(InitialCoins, Player.Wallet.Coins);

        // the server refuses a payment of a type that the game never sends
        var invalidPayment = new FleaMarketBagainOfferData { bargainType = EnumType.STATUS, amount = 1 };
        Assert.Equal(400, Assert.Throws<ApiException>(() => Bargain(stall.offerId, invalidPayment)).HttpStatus);

        // the seller accepts the full price
        var response = Bargain(stall.offerId, CreateCoinPayment(GlassValue));
        Assert.Equal("GLASS", Assert.Single(response.rewards!).bargainSubType);
        Assert.Equal(glassBefore + 1, Player.Wallet.GetAmountMaterial(CurrencyType.GLASS));
        Assert.Equal(InitialCoins - GlassValue, Player.Wallet.Coins);
        Assert.Equal(experienceBefore + 1, Player.Status.experience);

        // the seller has left now, so the same request must fail and cost nothing
        Assert.Equal(BargainState.FAILED, Bargain(stall.offerId, CreateCoinPayment(GlassValue)).bargainResult);
        Assert.Equal(InitialCoins - GlassValue, Player.Wallet.Coins);
    }

    [Fact]
    public void Higher_flea_market_offers_are_accepted_more_often()
    {
        // the probability rises evenly from 0 at half the price (40 coins) to 1 at the full price (80 coins)
        Assert.InRange(CountSuccessfulBargains(coins: 45), 20, 60); // about 1/8 of 300
        Assert.InRange(CountSuccessfulBargains(coins: 60), 120, 180); // about 1/2
        Assert.InRange(CountSuccessfulBargains(coins: 75), 240, 280); // about 7/8
    }

    /// <summary>Offers this payment to 300 sellers, one after the other, and returns how many accept it.</summary>
    int CountSuccessfulBargains(int coins)
    {
        var successCount = 0;
        for (var seller = 0; seller < 300; seller++)
        {
            var stall = PrepareGlassStall();
            Player.Wallet.Coins = 1000; // more than enough
            var result = Bargain(stall.offerId, CreateCoinPayment(coins)).bargainResult;
            if (result == BargainState.SUCCESS)
                successCount++;

            Player.Wallet.RemoveAllMaterials(); // makes room for the next glass
            StoredMarket.nextResetAt = Now; // ends the day, so that a new seller comes
        }

        return successCount;
    }

    [Fact]
    public void Flea_market_allows_three_attempts_and_one_extra_for_gems()
    {
        const int extraAttemptPrice = 1;

        Player.Wallet.Gems = 2;
        var stall = PrepareGlassStall();

        // after only one attempt, the player can't buy an extra one yet
        FailToBargain();
        BuyExtraAttempt();
        Assert.Equal(2, Player.Wallet.Gems);

        // after two more attempts, a fourth one isn't counted
        FailToBargain();
        FailToBargain();
        FailToBargain();
        Assert.Equal(3, stall.attempts);

        // now the player can buy one extra attempt, but not a second one
        BuyExtraAttempt();
        BuyExtraAttempt();
        Assert.Equal(2 - extraAttemptPrice, Player.Wallet.Gems);

        // after the extra attempt, the seller leaves
        FailToBargain();
        Assert.False(stall.IsOpen);

        void FailToBargain() => Assert.Equal(BargainState.FAILED, Bargain(stall.offerId, CreateCoinPayment(1)).bargainResult);

        void BuyExtraAttempt() =>
            SendRequest<ResponseFleaMarket>(PostFleaMarketPurchaseExtraBargain, new { playerBuildingId = marketId, stall.offerId });
    }

    [Fact]
    public void Paying_a_flea_market_seller_as_requested_earns_an_extra_brick()
    {
        const int paidTools = 3;
        const int valueOfPaidTools = 45;
        const int boughtGlass = 1;

        // the seller asks for tools, and the player has ten of them
        var stall = PrepareGlassStall();
        Player.Wallet.materialsWallet.materialsData.Find(static material => material.currencyType == CurrencyType.TOOL)!.value = 10;

        // the storage has room for the glass, but not for the extra brick, which the player must get all the same
        var amountWithoutBrick = Player.Wallet.GetAllMaterialsAmount() - paidTools + boughtGlass;
        Player.Wallet.materialsWallet.materialsLimitCount = amountWithoutBrick;

        // the player pays more than half of the price with tools, and the rest with coins
        var toolPayment = new FleaMarketBagainOfferData { bargainType = EnumType.MATERIAL, bargainSubType = "TOOL", amount = paidTools };
        var coinPayment = CreateCoinPayment(GlassValue - valueOfPaidTools);
        var rewards = Bargain(stall.offerId, toolPayment, coinPayment).rewards!;
        Assert.Equal(["GLASS", "BRICK"], rewards.Select(static reward => reward.bargainSubType));
    }

    [Fact]
    public void Flea_market_seller_values_an_item_10_percent_above_its_price()
    {
        const int itemPrice = 50;
        const int itemValueForSeller = 55;
        const int slabValue = 100;

        EnterMarket();
        Player.Wallet.materialsWallet.materialsLimitCount = 100; // makes room for the slab
        var item = GiveItem("pocket_watch");
        item.price = itemPrice;

        // the fourth stall offers a slab; the player pays with the item and the coins that are missing then
        var slabOfferId = StoredMarket.slots[3].offerId;
        var missingCoins = slabValue - itemValueForSeller;
        var response = Bargain(slabOfferId, CreateItemPayment(item.playerItemId), CreateCoinPayment(missingCoins));
        Assert.Equal(BargainState.SUCCESS, response.bargainResult);
        Assert.DoesNotContain(item, Player.Inventory.itemsData);
    }

    [Fact]
    public void Flea_market_sellers_are_replaced_each_day()
    {
        var oldOfferIds = GetOfferIds();
        Assert.Equal(StallCount, oldOfferIds.Length);
        var highPayment = CreateCoinPayment(1000); // any seller accepts this

        // an hour after the end of the day, the player still sees the old sellers, and can bargain with them
        Now = EnterMarket().nextResetAt.AddHours(1);
        Assert.Equal(BargainState.SUCCESS, Bargain(oldOfferIds[0], highPayment).bargainResult);

        // when the player enters the market again, new sellers have replaced them
        Assert.Empty(oldOfferIds.Intersect(GetOfferIds()));

        // the player can't bargain with an old seller any more, and pays nothing
        var coinsBefore = Player.Wallet.Coins;
        Assert.Equal(BargainState.FAILED, Bargain(oldOfferIds[1], highPayment).bargainResult);
        Assert.Equal(coinsBefore, Player.Wallet.Coins);
    }

    void RequestNewSellers() => SendRequest<ResponseFleaMarket>(PostFleaMarketResetOffers, new { playerBuildingId = marketId });

    void SendAllSellersAway()
    {
        foreach (var offerId in GetOfferIds())
            SendRequest<ResponseFleaMarket>(PostFleaMarketDiscardOffer, new { playerBuildingId = marketId, offerId });
    }

    [Fact]
    public void New_flea_market_sellers_cost_gems_unless_a_new_day_begins()
    {
        const int newSellersPrice = 10;

        // new sellers aren't sold before all others have left
        Player.Wallet.Gems = 100;
        EnterMarket();
        RequestNewSellers();
        Assert.Equal(100, Player.Wallet.Gems);

        // they are sold three times a day
        for (var time = 1; time <= 3; time++)
        {
            SendAllSellersAway();
            RequestNewSellers();
            Assert.Equal(100 - time * newSellersPrice, Player.Wallet.Gems);
            Assert.Equal(StallCount, CountOpenStalls());
        }

        // a fourth time is refused
        SendAllSellersAway();
        Assert.Throws<ApiException>(RequestNewSellers);
        var remainingGems = Player.Wallet.Gems;

        // on the next day, new sellers come for free, even if the player hasn't entered the market yet
        Now = Now.AddDays(1);
        RequestNewSellers();
        Assert.Equal(remainingGems, Player.Wallet.Gems);
        Assert.Equal(StallCount, StoredMarket.slots.Count(static stall => stall.IsOpen));
        Assert.Equal(0, StoredMarket.dailyResets);

        // 20 seconds before the end of the day, the sellers of the next day come for free
        SendAllSellersAway();
        Now = EnterMarket().nextResetAt.AddSeconds(-20);
        RequestNewSellers();
        Assert.Equal(remainingGems, Player.Wallet.Gems);
        Assert.Equal(StallCount, CountOpenStalls());

        // an hour later, the next day has begun, and the same sellers are still there
        var offerIds = GetOfferIds();
        Now = Now.AddHours(1);
        Assert.Equal(offerIds, GetOfferIds());
    }

    [Fact]
    public void Ad_for_new_flea_market_sellers_counts_for_a_daily_task_until_the_end_of_the_day()
    {
        var task = new DailyTaskSaveData { type = DailyTaskType.DIRECT_AD_CONTROL, @params = [AdLocationIds.NewFleaMarketOffers], goal = 1 };
        Player.Get<PlayerDailyTasksData>().tasks = [task];

        // 20 seconds before the end of the day, the sellers of the next day would also come for free
        SendAllSellersAway();
        Now = EnterMarket().nextResetAt.AddSeconds(-20);
        SendRequest<ResponseFleaMarket>(PostAdResetFleaMarketOffers, new { playerBuildingId = marketId });
        Assert.True(task.IsCompleted());
    }

    [Fact]
    public void Flea_market_refuses_offers_that_the_player_cannot_pay()
    {
        var offerId = PrepareGlassStall().offerId;
        Player.Wallet.Coins = 50;
        AssertCannotPay(CreateCoinPayment(80));
        AssertCannotPay(CreateCoinPayment(-80));
        AssertCannotPay(CreateCoinPayment(40), CreateCoinPayment(40)); // the player could pay each of them alone
        AssertCannotPay(CreateItemPayment("nobody's")); // the player has no such item

        void AssertCannotPay(params FleaMarketBagainOfferData[] payment) => Assert.Throws<ApiException>(() => Bargain(offerId, payment));
    }
}

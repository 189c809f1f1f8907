using static Vantor.EndpointType;

namespace Tests.Server;

public sealed class FleaMarketTests : OperationsTest
{
    readonly string marketId;

    public FleaMarketTests()
    {
        marketId = OpenBuilding("fleamarket_path", level: 5);
        Player.Wallet.sc = 100_000;
    }

    FleaMarketData GetMarket() => SendRequest<ResponseFleaMarket>(GetFleaMarketFair, headers: new { playerBuildingId = marketId }).playerFleaMarket!;

    ResponseBargainFleaMarket MakeOffer(string offerId, params FleaMarketBagainOfferData[] offeredGoods) =>
        SendRequest<ResponseBargainFleaMarket>(PostFleaMarketAttemptBargain, new { playerBuildingId = marketId, offerId, bargain = offeredGoods });

    static FleaMarketBagainOfferData CreateCoinOffer(int amount) => new() { bargainType = EnumType.CURRENCY, bargainSubType = "SC", amount = amount };

    /// <summary>Returns the stall whose trader offers a glass, and makes the trader ask for tools. Coins have their normal value there.</summary>
    FleaMarketSlotData PrepareGlassStall()
    {
        GetMarket();
        var stall = Player.Get<FleaMarketsRecord>().places[0].slots[0];
        stall.request = CurrencyType.TOOL;
        return stall;
    }

    [Fact]
    public void Flea_market_trader_accepts_the_full_price_and_refuses_less_than_half()
    {
        var stall = PrepareGlassStall();
        Assert.Equal("GLASS", stall.offer![0].bargainSubType);
        var (glass, experience) = (Player.Wallet.GetAmountMaterial(CurrencyType.GLASS), Player.Status.experience);
        Assert.Equal(BargainState.FAILED, MakeOffer(stall.offerId, CreateCoinOffer(39)).bargainResult);
        Assert.Equal(BargainState.NONE, MakeOffer(stall.offerId).bargainResult);
        Assert.Equal((1, 100_000), (stall.attempts, Player.Wallet.sc));
        // makes an offer of a kind that the game never sends, which must be refused
        Assert.Equal(400,
            Assert.Throws<ApiException>(() => MakeOffer(stall.offerId,
                new FleaMarketBagainOfferData { bargainType = EnumType.STATUS, amount = 1 })).HttpStatus);
        var done = MakeOffer(stall.offerId, CreateCoinOffer(80));
        Assert.Equal(["GLASS"], done.rewards!.Select(static offer => offer.bargainSubType));
        Assert.Equal((glass + 1, 99_920, experience + 1), (Player.Wallet.GetAmountMaterial(CurrencyType.GLASS), Player.Wallet.sc, Player.Status.experience));
        // sends the same offer again, which must fail, because the trader has left
        Assert.Equal(BargainState.FAILED, MakeOffer(stall.offerId, CreateCoinOffer(80)).bargainResult);
        Assert.Equal(99_920, Player.Wallet.sc);
    }

    [Fact]
    public void Higher_flea_market_offers_are_accepted_more_often()
    {
        var taken = new Dictionary<int, int> { [45] = 0, [60] = 0, [75] = 0 };
        foreach (var coins in taken.Keys)
            for (var time = 0; time < 300; time++)
            {
                var stall = PrepareGlassStall();
                Player.Wallet.sc = 1000;
                taken[coins] += MakeOffer(stall.offerId, CreateCoinOffer(coins)).bargainResult == BargainState.SUCCESS ? 1 : 0;
                Player.Get<FleaMarketsRecord>().places[0].nextResetAt = Now;
                Player.Wallet.RemoveAllMaterials();
            }
        // the more is offered, the more often the trader must agree: from half the price up to the full price
        Assert.InRange(taken[45], 20, 60);
        Assert.InRange(taken[60], 120, 180);
        Assert.InRange(taken[75], 240, 280);
    }

    [Fact]
    public void Flea_market_allows_three_attempts_and_one_extra_for_gems()
    {
        Player.Wallet.hc = 2;
        var stall = PrepareGlassStall();
        Refuse();
        void Buy() => SendRequest<ResponseFleaMarket>(PostFleaMarketPurchaseExtraBargain, new { playerBuildingId = marketId, stall.offerId });
        Buy();
        Assert.Equal(2, Player.Wallet.hc);
        Refuse();
        Refuse();
        Refuse();
        Assert.Equal(3, stall.attempts);
        Buy();
        Buy();
        Assert.Equal(1, Player.Wallet.hc);
        Refuse();
        Assert.False(stall.IsOpen);

        void Refuse() => Assert.Equal(BargainState.FAILED, MakeOffer(stall.offerId, CreateCoinOffer(1)).bargainResult);
    }

    [Fact]
    public void Paying_a_flea_market_trader_as_requested_earns_an_extra_brick()
    {
        var stall = PrepareGlassStall();
        Player.Wallet.materialsWallet.materialsData.Find(static material => material.currencyType == CurrencyType.TOOL)!.value = 10;
        // the tools leave room for the glass, but not for the brick, which must come all the same
        Player.Wallet.materialsWallet.materialsLimitCount = Player.Wallet.GetAllMaterialsAmount() - 2;
        var tools = new FleaMarketBagainOfferData { bargainType = EnumType.MATERIAL, bargainSubType = "TOOL", amount = 3 };
        Assert.Equal(["GLASS", "BRICK"], MakeOffer(stall.offerId, tools, CreateCoinOffer(35)).rewards!.Select(static offer => offer.bargainSubType));

        // offers an item, which must count as 10 % more than its price
        Player.Wallet.materialsWallet.materialsLimitCount = 100;
        stall = Player.Get<FleaMarketsRecord>().places[0].slots[3];
        stall.request = CurrencyType.ITEM;
        var item = GiveItem("pocket_watch");
        var bargain = new FleaMarketBagainOfferData { bargainType = EnumType.ITEM, bargainSubType = item.playerItemId, amount = 1 };
        var missing = (int)MathF.Ceiling(100 - item.price * 1.1f);
        var done = missing > 0 ? MakeOffer(stall.offerId, bargain, CreateCoinOffer(missing)) : MakeOffer(stall.offerId, bargain);
        Assert.Equal(BargainState.SUCCESS, done.bargainResult);
        Assert.DoesNotContain(item, Player.Inventory.itemsData);
    }

    [Fact]
    public void Flea_market_traders_are_replaced_each_day_or_for_gems()
    {
        var first = GameJson.Deserialize<FleaMarketData>(GameJson.Serialize(GetMarket()))!;
        Assert.Equal(7, first.slots.Count);
        Now = first.nextResetAt.AddHours(1);
        Assert.Equal(BargainState.SUCCESS, MakeOffer(first.slots[0].offerId, CreateCoinOffer(1000)).bargainResult);
        var second = GameJson.Deserialize<FleaMarketData>(GameJson.Serialize(GetMarket()))!;
        Assert.Empty(first.slots.Select(static slot => slot.offerId).Intersect(second.slots.Select(static slot => slot.offerId)));
        var coins = Player.Wallet.sc;
        Assert.Equal(BargainState.FAILED, MakeOffer(first.slots[1].offerId, CreateCoinOffer(1000)).bargainResult);
        Assert.Equal(coins, Player.Wallet.sc);

        // tries to pay for new traders, which is only possible when all traders have left
        Player.Wallet.hc = 100;
        void Reset() => SendRequest<ResponseFleaMarket>(PostFleaMarketResetOffers, new { playerBuildingId = marketId });
        Reset();
        Assert.Equal(100, Player.Wallet.hc);
        for (var time = 1; time <= 3; time++)
        {
            SendAllAway();
            Reset();
            Assert.Equal((100 - 10 * time, 7), (Player.Wallet.hc, GetMarket().slots.Count(static slot => slot.IsOpen)));
        }
        SendAllAway();
        AssertRefused(PostFleaMarketResetOffers, new { playerBuildingId = marketId });
        // asks for new traders shortly after midnight, when the traders of the new day are free
        Now = Now.AddDays(1);
        Reset();
        Assert.Equal((70, 7), (Player.Wallet.hc, Player.Get<FleaMarketsRecord>().places[0].slots.Count(static slot => slot.IsOpen)));
        Assert.Equal(0, Player.Get<FleaMarketsRecord>().places[0].dailyResets);
        // asks for new traders 20 seconds before midnight, which must also be free
        SendAllAway();
        Now = GetMarket().nextResetAt.AddSeconds(-20);
        Reset();
        Assert.Equal((70, 7), (Player.Wallet.hc, GetMarket().slots.Count(static slot => slot.IsOpen)));
        string[] people = [.. GetMarket().slots.Select(static slot => slot.offerId)];
        Now = Now.AddHours(1);
        Assert.Equal(people, GetMarket().slots.Select(static slot => slot.offerId));

        void SendAllAway() =>
            GetMarket().slots.ForEach(slot => SendRequest<ResponseFleaMarket>(PostFleaMarketDiscardOffer, new { playerBuildingId = marketId, slot.offerId }));
    }

    [Fact]
    public void Flea_market_refuses_offers_that_the_player_cannot_pay()
    {
        var stall = PrepareGlassStall();
        Player.Wallet.sc = 50;
        foreach (var bargain in (FleaMarketBagainOfferData[][])[[CreateCoinOffer(80)], [CreateCoinOffer(-80)], [CreateCoinOffer(40), CreateCoinOffer(40)],
            [new() { bargainType = EnumType.ITEM, bargainSubType = "nobody's", amount = 1 }]])
            AssertRefused(PostFleaMarketAttemptBargain, new { playerBuildingId = marketId, stall.offerId, bargain });
    }
}

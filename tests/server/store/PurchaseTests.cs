using static Vantor.EndpointType;

namespace Tests.Server;

/// <summary>Tests that products for money are delivered exactly once, and never without a valid payment.</summary>
public sealed class PurchaseTests : OperationsTest
{
    static readonly StoreData catalogue = settings.Get<SettingsIAPStoreScriptable>().Data.storeData;

    PlayerWalletData Wallet => Player.Wallet;

    PayResponse Pay(string productId) => SendRequest<PayResponse>("store/pay", new PayRequest { storeProductId = productId });

    GameResponseBase Buy(string productId, string receipt = "") =>
        SendRequest<GameResponseBase>(PostPurchaseStoreItem, new SendPurchaseRequest { gameProductId = productId, receipt = receipt });

    void IsNotSold(string productId, string receipt = "") =>
        AssertRefused(PostPurchaseStoreItem, new SendPurchaseRequest { gameProductId = productId, receipt = receipt });

    /// <summary>The balance of the practice card, with which players pay in the store.</summary>
    int Money => SendRequest<PaymentsResponse>("store/payments").account.values[0];

    [Fact]
    public void A_paid_order_fetches_its_product_once()
    {
        var (gems, order) = (Wallet.hc, Pay("hc_pack_1").order!);
        Assert.Equal((5, gems), (Money, Wallet.hc));
        Assert.Equal(order.receipt, Assert.Single(SendRequest<PaymentsResponse>("store/payments").orders).receipt);
        IsNotSold("hc_pack_2", order.receipt);
        IsNotSold("hc_pack_1", order.receipt + "0");
        IsNotSold("hc_pack_1");
        Assert.Equal(50, Assert.Single(Buy("hc_pack_1", order.receipt).rewardsData).value);
        Assert.Empty(Buy("hc_pack_1", order.receipt).rewardsData);
        Assert.Equal(gems + 50, Wallet.hc);
        Assert.Empty(SendRequest<PaymentsResponse>("store/payments").orders);
    }

    [Fact]
    public void A_receipt_is_worth_nothing_to_others()
    {
        var receipt = Pay("hc_pack_1").order!.receipt;
        var other = new Player("bob", store);
        new NewPlayerFactory(settings).EnsureCreated(other, Now);
        Assert.Null(PracticeCard.FindOrder(other, receipt));
        Assert.Contains("ada", receipt);
    }

    [Fact]
    public void Whoever_has_paid_gets_what_he_paid_for_whatever_is_sold_by_then()
    {
        var (gems, productIndex) = (Wallet.hc, catalogue.products.FindIndex(static product => product.gameProductId == "hc_pack_1"));
        var (receipt, product) = (Pay("hc_pack_1").order!.receipt, catalogue.products[productIndex]);
        catalogue.products[productIndex] = new();
        try
        {
            Assert.Equal(PaymentProblem.NOT_FOR_SALE, Pay("hc_pack_1").problem);
            Buy("hc_pack_1", receipt);
            Assert.Equal(gems + 50, Wallet.hc);
        }
        finally
        {
            catalogue.products[productIndex] = product;
        }
    }

    [Fact]
    public void The_card_fills_on_Mondays_and_never_overflows()
    {
        Assert.Equal(10, Money);
        Assert.Equal(PaymentProblem.TOO_LITTLE_MONEY, Pay("hc_pack_3").problem);
        var missing = SendRequest<PaymentsResponse>("store/payments").prices.ToDictionary(static price => price.storeProductId, static price => price.left);
        Assert.Equal(("practice_card_mondays", 4, "practice_card_next_monday"),
            (missing["hc_pack_3"].key, missing["hc_pack_3"].values[1], missing["piggy_big"].key));
        // sets midnight of the Monday as the time at which the card was last filled, as earlier versions stored it
        Player.Get<PracticeCard.Account>().filled = new(2030, 4, 29, 0, 0, 0, DateTimeKind.Utc);
        Now = new(2030, 5, 6, 9, 59, 59, DateTimeKind.Utc);
        Assert.Equal(10, Money);
        Now = Now.AddSeconds(1);
        Assert.Equal((15, 15), (Money, Money));
        Now = Now.AddYears(100);
        Assert.Equal("practice_card_full", SendRequest<PaymentsResponse>("store/payments").account.key);
        Assert.Equal(30, Money);
        Assert.NotNull(Pay("hc_pack_3").order);
        Now = Now.AddYears(-50);
        Assert.Equal(0, Money);
    }

    /// <summary>Tries to buy a product that isn't sold at this player level.</summary>
    [Theory]
    [InlineData(1, "sc_pack_1_level_39")]
    [InlineData(1, "kick_retry_hc")]
    [InlineData(50, "last_chance_high")]
    [InlineData(50, "nothing")]
    public void Some_things_are_sold_to_nobody_or_later(int level, string productId)
    {
        GiveLevelAndMoney();
        Player.Status.level = level;
        var gems = Wallet.hc;
        IsNotSold(productId);
        Assert.Equal(PaymentProblem.NOT_FOR_SALE, Pay(productId).problem);
        Assert.Equal(gems, Wallet.hc);
    }

    [Fact]
    public void Whoever_lacks_coins_is_offered_the_packs_that_the_store_shows_at_his_level()
    {
        var offers = settings.Economy.lowResourcesConfig!;
        for (Player.Status.level = settings.Get<SettingsPlayerLevelScriptable>().Data.GetMaxLevel(); Player.Status.level > 0; Player.Status.level--)
        {
            var packs = catalogue.GetAvailableProducts(new Vantor.Server.StoreCustomer(Player, settings, Now))
                .Where(static ware => ware.rewards is [{ rewardSubType: nameof(CurrencyType.SC) }]).ToList();
            Assert.Equal(3, packs.Count);
            Assert.All(packs, pack => Assert.Equal(pack.gameProductId, offers.GetPack(CurrencyType.SC, pack.rewards[0].value, Player.Status.level)));
        }
    }

    [Fact]
    public void What_is_sold_once_is_sold_once()
    {
        // buys the starter bundle, for which the card's first money is enough
        var bundle = Pay("starter_bundle").order!;
        // tries to buy the bundle again before the first payment has been delivered
        Assert.Equal(PaymentProblem.NOT_FOR_SALE, Pay("starter_bundle").problem);
        Buy("starter_bundle", bundle.receipt);
        Player.Status.level = 15;
        Now = Now.AddDays(70);
        _ = Money;
        Now = Now.AddDays(70);
        Buy("monster_truck", Pay("monster_truck").order!.receipt);
        Assert.Equal((PaymentProblem.NOT_FOR_SALE, PaymentProblem.NOT_FOR_SALE), (Pay("starter_bundle").problem, Pay("monster_truck").problem));
        Assert.True(Player.GetHaulShop(settings, Now) is var shop
            && shop.GetCarSelected() is { hasPurchased: true, haulShopCarConfigId: "monster_truck" } && !shop.boughtCarBucket);
        Buy("free_box");
        IsNotSold("free_box");
    }

    [Theory]
    [InlineData(CurrencyType.TOOL, 3, true)]
    [InlineData(CurrencyType.BRICK, 60, true)]
    [InlineData(CurrencyType.BRICK, 61, false)]
    [InlineData(CurrencyType.TOOL, 0, false)]
    [InlineData(CurrencyType.TOOL, -5, false)]
    [InlineData(CurrencyType.TOOL, 1_500_000_000, false)]
    [InlineData(CurrencyType.GLASS, 1, false)]
    public void Gems_become_tools_and_bricks(CurrencyType material, int amount, bool isSold)
    {
        Wallet.hc = 60;
        var (before, request) = (Wallet.GetAmountMaterial(material), new ConvertCurrencyRequest { currencySubType = material, amount = amount });
        if (isSold)
            SendRequest<GameResponseBase>(PostConvertCurrency, request);
        else
            AssertRefused(PostConvertCurrency, request);
        Assert.Equal((isSold ? before + amount : before, isSold ? 60 - amount : 60), (Wallet.GetAmountMaterial(material), Wallet.hc));
    }

    [Fact]
    public void Gifts_of_the_support_come_once()
    {
        SendRequest<object>("admin/tools/support-reward", Gift("HC"));
        AssertRefused("admin/tools/support-reward", Gift("pearls"));
        var gems = Wallet.hc;
        Assert.Single(SendRequest<ResponseGetSupportRefunds>(GetSupportRefunds).rewardList);
        Assert.Empty(SendRequest<ResponseGetSupportRefunds>(GetSupportRefunds).rewardList);
        Assert.Equal(gems + 7, Wallet.hc);

        RefundGroup Gift(string currency) => new() { rewardsData = [new() { rewardType = EnumType.CURRENCY, rewardSubType = currency, value = 7 }] };
    }
}

using static Vantor.EndpointType;

namespace Tests.Server;

/// <summary>Tests that products for money are delivered exactly once, and never without a valid payment.</summary>
public sealed class PurchaseTests : OperationsTest
{
    static readonly StoreData storeCatalog = settings.Get<SettingsIAPStoreScriptable>().Data.storeData;

    PlayerWalletData Wallet => Player.Wallet;

    PaymentResponse PayForProduct(string productId) => SendRequest<PaymentResponse>("store/pay", new ChargePlayerRequest { storeProductId = productId });

    GameResponseBase CollectProduct(string productId, string receipt = "") =>
        SendRequest<GameResponseBase>(PostPurchaseStoreItem, new SendPurchaseRequest { gameProductId = productId, receipt = receipt });

    void AssertNotSold(string productId, string receipt = "") =>
        AssertRefused(PostPurchaseStoreItem, new SendPurchaseRequest { gameProductId = productId, receipt = receipt });

    /// <summary>The balance of the practice card, with which players pay in the store.</summary>
    int CardBalance => SendRequest<PaymentPricesResponse>("store/payments").account.values[0];

    [Fact]
    public void Paid_order_delivers_only_its_own_product_and_only_once()
    {
        var (gems, order) = (Wallet.hc, PayForProduct("hc_pack_1").order!);
        Assert.Equal((5, gems), (CardBalance, Wallet.hc));
        Assert.Equal(order.receipt, Assert.Single(SendRequest<PaymentPricesResponse>("store/payments").orders).receipt);
        AssertNotSold("hc_pack_2", order.receipt);
        AssertNotSold("hc_pack_1", order.receipt + "0");
        AssertNotSold("hc_pack_1");
        Assert.Equal(50, Assert.Single(CollectProduct("hc_pack_1", order.receipt).rewardsData).value);
        Assert.Empty(CollectProduct("hc_pack_1", order.receipt).rewardsData);
        Assert.Equal(gems + 50, Wallet.hc);
        Assert.Empty(SendRequest<PaymentPricesResponse>("store/payments").orders);
    }

    [Fact]
    public void Payment_receipt_is_not_valid_for_another_player()
    {
        var receipt = PayForProduct("hc_pack_1").order!.receipt;
        var other = new Player("bob", database);
        new NewPlayerFactory(settings).CreatePlayerIfMissing(other, Now);
        Assert.Null(PlayMoneyPaymentService.FindOrder(other, receipt));
        Assert.Contains("ada", receipt);
    }

    [Fact]
    public void Paid_product_is_delivered_even_if_it_was_removed_from_the_store()
    {
        var (gems, productIndex) = (Wallet.hc, storeCatalog.products.FindIndex(static product => product.gameProductId == "hc_pack_1"));
        var (receipt, product) = (PayForProduct("hc_pack_1").order!.receipt, storeCatalog.products[productIndex]);
        storeCatalog.products[productIndex] = new();
        try
        {
            Assert.Equal(PaymentProblem.NOT_FOR_SALE, PayForProduct("hc_pack_1").problem);
            CollectProduct("hc_pack_1", receipt);
            Assert.Equal(gems + 50, Wallet.hc);
        }
        finally
        {
            storeCatalog.products[productIndex] = product;
        }
    }

    [Fact]
    public void Practice_card_is_refilled_on_Mondays_up_to_its_limit()
    {
        Assert.Equal(10, CardBalance);
        Assert.Equal(PaymentProblem.TOO_LITTLE_MONEY, PayForProduct("hc_pack_3").problem);
        var missing = SendRequest<PaymentPricesResponse>("store/payments").prices
            .ToDictionary(static price => price.storeProductId, static price => price.left);
        Assert.Equal(("practice_card_mondays", 4, "practice_card_next_monday"),
            (missing["hc_pack_3"].key, missing["hc_pack_3"].values[1], missing["piggy_big"].key));
        // sets midnight of the Monday as the time at which the card was last filled, as earlier versions stored it
        Player.Get<PlayMoneyPaymentService.PlayMoneyAccountRecord>().filled = new(2030, 4, 29, 0, 0, 0, DateTimeKind.Utc);
        Now = new(2030, 5, 6, 9, 59, 59, DateTimeKind.Utc);
        Assert.Equal(10, CardBalance);
        Now = Now.AddSeconds(1);
        Assert.Equal((15, 15), (CardBalance, CardBalance));
        Now = Now.AddYears(100);
        Assert.Equal("practice_card_full", SendRequest<PaymentPricesResponse>("store/payments").account.key);
        Assert.Equal(30, CardBalance);
        Assert.NotNull(PayForProduct("hc_pack_3").order);
        Now = Now.AddYears(-50);
        Assert.Equal(0, CardBalance);
    }

    [Theory]
    [InlineData(1, "sc_pack_1_level_39")]
    [InlineData(1, "kick_retry_hc")]
    [InlineData(50, "last_chance_high")]
    [InlineData(50, "nothing")]
    public void Unavailable_and_unknown_products_cannot_be_bought(int level, string productId)
    {
        GiveLevelAndMoney();
        Player.Status.level = level;
        var gems = Wallet.hc;
        AssertNotSold(productId);
        Assert.Equal(PaymentProblem.NOT_FOR_SALE, PayForProduct(productId).problem);
        Assert.Equal(gems, Wallet.hc);
    }

    [Fact]
    public void Offer_for_missing_coins_matches_the_store_packs_at_every_player_level()
    {
        var offers = settings.Economy.lowResourcesConfig!;
        for (Player.Status.level = settings.Get<SettingsPlayerLevelScriptable>().Data.GetMaxLevel(); Player.Status.level > 0; Player.Status.level--)
        {
            var packs = storeCatalog.GetAvailableProducts(new Vantor.Server.StoreCustomer(Player, settings, Now))
                .Where(static ware => ware.rewards is [{ rewardSubType: nameof(CurrencyType.SC) }]).ToList();
            Assert.Equal(3, packs.Count);
            Assert.All(packs, pack => Assert.Equal(pack.gameProductId, offers.GetPack(CurrencyType.SC, pack.rewards[0].value, Player.Status.level)));
        }
    }

    [Fact]
    public void One_time_products_cannot_be_bought_twice()
    {
        // buys the starter bundle, for which the card's first money is enough
        var bundle = PayForProduct("starter_bundle").order!;
        // tries to buy the bundle again before the first payment has been delivered
        Assert.Equal(PaymentProblem.NOT_FOR_SALE, PayForProduct("starter_bundle").problem);
        CollectProduct("starter_bundle", bundle.receipt);
        Player.Status.level = 15;
        Now = Now.AddDays(70);
        _ = CardBalance;
        Now = Now.AddDays(70);
        CollectProduct("monster_truck", PayForProduct("monster_truck").order!.receipt);
        Assert.Equal((PaymentProblem.NOT_FOR_SALE, PaymentProblem.NOT_FOR_SALE),
            (PayForProduct("starter_bundle").problem, PayForProduct("monster_truck").problem));
        Assert.True(Player.GetHaulShop(settings, Now) is var shop
            && shop.GetCarSelected() is { hasPurchased: true, haulShopCarConfigId: "monster_truck" } && !shop.boughtCarBucket);
        CollectProduct("free_box");
        AssertNotSold("free_box");
    }

    [Theory]
    [InlineData(CurrencyType.TOOL, 3, true)]
    [InlineData(CurrencyType.BRICK, 60, true)]
    [InlineData(CurrencyType.BRICK, 61, false)]
    [InlineData(CurrencyType.TOOL, 0, false)]
    [InlineData(CurrencyType.TOOL, -5, false)]
    [InlineData(CurrencyType.TOOL, 1_500_000_000, false)]
    [InlineData(CurrencyType.GLASS, 1, false)]
    public void Gems_can_be_converted_only_into_tools_and_bricks(CurrencyType material, int amount, bool isSold)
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
    public void Support_gift_is_delivered_only_once()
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

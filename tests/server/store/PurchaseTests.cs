using static Vantor.EndpointType;

namespace Tests.Server;

/// <summary>Tests that products for money are delivered exactly once, and never without a valid payment. Players pay with a practice card, which contains play
/// money.</summary>
public sealed class PurchaseTests : OperationsTest
{
    /// <summary>What the product "hc_pack_1" contains. It costs 5 of the 10 units on a new card.</summary>
    const int GemsInSmallPack = 50;

    static readonly StoreData storeCatalog = settings.Get<SettingsIAPStoreScriptable>().Data.storeData;

    PlayerWalletData Wallet => Player.Wallet;

    PaymentPricesResponse GetPayments() => SendRequest<PaymentPricesResponse>("store/payments");

    /// <summary>Returns how much play money is on the card. If a Monday has passed, this first adds the weekly amount.</summary>
    int GetCardBalance() => GetPayments().account.values[0];

    PaymentResponse PayForProduct(string productId) => SendRequest<PaymentResponse>("store/pay", new ChargePlayerRequest { storeProductId = productId });

    void AssertCannotPay(string productId, PaymentProblem expectedProblem = PaymentProblem.NOT_FOR_SALE) =>
        Assert.Equal(expectedProblem, PayForProduct(productId).problem);

    /// <summary>Collects a paid product, or buys one that costs no money.</summary>
    GameResponseBase CollectProduct(string productId, string receipt = "") =>
        SendRequest<GameResponseBase>(PostPurchaseStoreItem, new SendPurchaseRequest { gameProductId = productId, receipt = receipt });

    void AssertCannotCollect(string productId, string receipt = "") => Assert.Throws<ApiException>(() => CollectProduct(productId, receipt));

    [Fact]
    public void Paid_order_delivers_only_its_own_product_and_only_once()
    {
        // the payment alone doesn't bring the gems
        var gemsBefore = Wallet.Gems;
        var order = PayForProduct("hc_pack_1").order!;
        Assert.Equal(5, GetCardBalance());
        Assert.Equal(gemsBefore, Wallet.Gems);
        Assert.Equal(order.receipt, Assert.Single(GetPayments().orders).receipt);

        // the receipt is for another product, wrong or missing
        AssertCannotCollect("hc_pack_2", order.receipt);
        AssertCannotCollect("hc_pack_1", order.receipt + "0");
        AssertCannotCollect("hc_pack_1");

        // the repeated request must not bring more gems
        Assert.Equal(GemsInSmallPack, Assert.Single(CollectProduct("hc_pack_1", order.receipt).rewardsData).value);
        Assert.Empty(CollectProduct("hc_pack_1", order.receipt).rewardsData);
        Assert.Equal(gemsBefore + GemsInSmallPack, Wallet.Gems);
        Assert.Empty(GetPayments().orders);
    }

    [Fact]
    public void Payment_receipt_is_not_valid_for_another_player()
    {
        var receipt = PayForProduct("hc_pack_1").order!.receipt;
        Assert.Contains("ada", receipt);
        Assert.Null(PlayMoneyPaymentService.FindOrder(CreateOtherPlayer("bob"), receipt));
    }

    [Fact]
    public void Paid_product_is_delivered_even_if_it_was_removed_from_the_store()
    {
        var gemsBefore = Wallet.Gems;
        var receipt = PayForProduct("hc_pack_1").order!.receipt;

        // other tests share the store's settings, so the product must return at the end
        var productIndex = storeCatalog.products.FindIndex(static product => product.gameProductId == "hc_pack_1");
        var removedProduct = storeCatalog.products[productIndex];
        storeCatalog.products[productIndex] = new();
        try
        {
            AssertCannotPay("hc_pack_1");
            CollectProduct("hc_pack_1", receipt);
            Assert.Equal(gemsBefore + GemsInSmallPack, Wallet.Gems);
        }
        finally
        {
            storeCatalog.products[productIndex] = removedProduct;
        }
    }

    [Fact]
    public void Store_says_how_long_the_player_must_wait_for_enough_money()
    {
        // 20 units are missing for this pack, and the card gets 5 on each Monday, so the text must speak of four Mondays
        Assert.Equal(10, GetCardBalance());
        AssertCannotPay("hc_pack_3", PaymentProblem.TOO_LITTLE_MONEY);
        var textOfPack = GetTextAboutMoney("hc_pack_3");
        Assert.Equal("practice_card_mondays", textOfPack.key);
        Assert.Equal(4, textOfPack.values[1]);

        // for this product, the money of one Monday is enough
        Assert.Equal("practice_card_next_monday", GetTextAboutMoney("piggy_big").key);

        LocalizedPaymentText GetTextAboutMoney(string productId) => GetPayments().prices.Single(price => price.storeProductId == productId).left;
    }

    [Fact]
    public void Practice_card_is_refilled_on_Mondays_up_to_its_limit()
    {
        Assert.Equal(10, GetCardBalance());

        // sets midnight of the Monday as the time at which the card was last filled, as earlier versions stored it
        Player.Get<PlayMoneyPaymentService.PlayMoneyAccountRecord>().filled = new(2030, 4, 29, 0, 0, 0, DateTimeKind.Utc);

        // on the next Monday at 10:00, the card gets 5 units, once
        Now = new(2030, 5, 6, 9, 59, 59, DateTimeKind.Utc);
        Assert.Equal(10, GetCardBalance());
        Now = Now.AddSeconds(1);
        Assert.Equal(15, GetCardBalance());
        Assert.Equal(15, GetCardBalance());

        // the card holds at most 30 units, however long the player waits
        Now = Now.AddYears(100);
        Assert.Equal("practice_card_full", GetPayments().account.key);
        Assert.Equal(30, GetCardBalance());

        // after the player has spent everything, a clock that is set back must not bring new money
        Assert.NotNull(PayForProduct("hc_pack_3").order);
        Now = Now.AddYears(-50);
        Assert.Equal(0, GetCardBalance());
    }

    [Theory]
    [InlineData(1, "sc_pack_1_level_39")] // is sold only from level 39 on
    [InlineData(1, "kick_retry_hc")] // is sold only during an auction
    [InlineData(50, "last_chance_high")] // is sold only after the end of a season
    [InlineData(50, "nothing")] // doesn't exist
    public void Unavailable_and_unknown_products_cannot_be_bought(int level, string productId)
    {
        // the player has enough money for everything, so a missing amount can't be the reason for the refusal
        GiveLevelAndMoney();
        Player.Status.level = level;
        var gemsBefore = Wallet.Gems;
        AssertCannotCollect(productId);
        AssertCannotPay(productId);
        Assert.Equal(gemsBefore, Wallet.Gems);
    }

    [Fact]
    public void Offer_for_missing_coins_matches_the_store_packs_at_every_player_level()
    {
        var lowResourceOffers = settings.Economy.lowResourcesConfig!;
        var maxLevel = settings.Get<SettingsPlayerLevelScriptable>().Data.GetMaxLevel();
        for (var level = 1; level <= maxLevel; level++)
        {
            Player.Status.level = level;

            // the products that contain only coins
            var coinPacks = storeCatalog.GetAvailableProducts(new Vantor.Server.StoreCustomer(Player, settings, Now))
                .Where(static product => product.rewards is [{ rewardSubType: nameof(CurrencyType.SC) }]).ToList();
            Assert.Equal(3, coinPacks.Count);

            // a player who lacks exactly the coins of a pack must be offered this pack
            foreach (var pack in coinPacks)
            {
                var missingCoins = pack.rewards[0].value;
                Assert.Equal(pack.gameProductId, lowResourceOffers.GetPack(CurrencyType.SC, missingCoins, level));
            }
        }
    }

    [Fact]
    public void One_time_products_cannot_be_bought_twice()
    {
        // the second payment is refused even before the first bundle is delivered
        var bundle = PayForProduct("starter_bundle").order!;
        AssertCannotPay("starter_bundle");
        CollectProduct("starter_bundle", bundle.receipt);

        // ten weeks later, there is enough money on the card for the truck
        Player.Status.level = 15;
        Now = Now.AddDays(70);
        CollectProduct("monster_truck", PayForProduct("monster_truck").order!.receipt);
        AssertCannotPay("starter_bundle");
        AssertCannotPay("monster_truck");

        // the truck is selected, and comes without a trailer
        var haulShop = Player.GetHaulShop(settings, Now);
        Assert.Equal("monster_truck", haulShop.GetCarSelected()!.haulShopCarConfigId);
        Assert.True(haulShop.GetCarSelected()!.hasPurchased);
        Assert.False(haulShop.boughtCarBucket);

        // the free box can be collected only once a day
        CollectProduct("free_box");
        AssertCannotCollect("free_box");
    }

    /// <summary>The player has 60 gems, and each piece of material costs one.</summary>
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
        Wallet.Gems = 60;
        var amountBefore = Wallet.GetAmountMaterial(material);
        var request = new ConvertCurrencyRequest { currencySubType = material, amount = amount };
        if (isSold)
        {
            SendRequest<GameResponseBase>(PostConvertCurrency, request);
            Assert.Equal(amountBefore + amount, Wallet.GetAmountMaterial(material));
            Assert.Equal(60 - amount, Wallet.Gems);
        }
        else
        {
            AssertRefused(PostConvertCurrency, request);
            Assert.Equal(amountBefore, Wallet.GetAmountMaterial(material));
            Assert.Equal(60, Wallet.Gems);
        }
    }

    [Fact]
    public void Support_gift_is_delivered_only_once()
    {
        const int giftAmount = 7;

        // the staff gives the player some gems
        SendRequest<object>("admin/tools/support-reward", CreateGift("HC"));
        AssertRefused("admin/tools/support-reward", CreateGift("pearls")); // there is no such currency

        // the player's game asks for gifts twice
        var gemsBefore = Wallet.Gems;
        Assert.Single(SendRequest<ResponseGetSupportRefunds>(GetSupportRefunds).rewardList);
        Assert.Empty(SendRequest<ResponseGetSupportRefunds>(GetSupportRefunds).rewardList);
        Assert.Equal(gemsBefore + giftAmount, Wallet.Gems);

        static RefundGroup CreateGift(string currency) =>
            new() { rewardsData = [new() { rewardType = EnumType.CURRENCY, rewardSubType = currency, value = giftAmount }] };
    }
}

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
        // the payment takes 5 of the 10 units on the card, but doesn't bring the gems yet
        var gemsBefore = Wallet.Gems;
        var order = PayForProduct("hc_pack_1").order!;
        Assert.Equal(5, GetCardBalance());
        Assert.Equal(gemsBefore, Wallet.Gems);
        Assert.Equal(order.receipt, Assert.Single(GetPayments().orders).receipt);

        // the player can collect neither another product with this receipt, nor the paid one with a wrong receipt or none
        var wrongReceipt = order.receipt + "0";
        AssertCannotCollect("hc_pack_2", order.receipt);
        AssertCannotCollect("hc_pack_1", wrongReceipt);
        AssertCannotCollect("hc_pack_1");

        // the player collects the gems, and the repeated request must not bring more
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
        const int packPrice = 30;
        const int moneyOnCard = 10;
        const int moneyPerMonday = 5;

        // the text says how many Mondays the player must wait for this pack
        Assert.Equal(moneyOnCard, GetCardBalance());
        AssertCannotPay("hc_pack_3", PaymentProblem.TOO_LITTLE_MONEY);
        var waitingText = GetWaitingText("hc_pack_3");
        Assert.Equal("practice_card_mondays", waitingText.key);
        var neededMondays = (packPrice - moneyOnCard) / moneyPerMonday;
        var shownMondays = waitingText.values[1];
        Assert.Equal(neededMondays, shownMondays);

        // for this product, the money of one Monday is enough
        Assert.Equal("practice_card_next_monday", GetWaitingText("piggy_big").key);

        LocalizedPaymentText GetWaitingText(string productId) => GetPayments().prices.Single(price => price.storeProductId == productId).left;
    }

    [Fact]
    public void Practice_card_is_refilled_on_Mondays_up_to_its_limit()
    {
        const int initialMoney = 10;
        const int moneyPerMonday = 5;
        const int maxMoney = 30;

        // the card was last filled on Monday, 29 April; earlier versions stored midnight as the time
        Assert.Equal(initialMoney, GetCardBalance());
        Player.Get<PlayMoneyPaymentService.PlayMoneyAccountRecord>().filled = new(2030, 4, 29, 0, 0, 0, DateTimeKind.Utc);

        // it gets new money on the next Monday at 10:00, and only once
        Now = new(2030, 5, 6, 9, 59, 59, DateTimeKind.Utc);
        Assert.Equal(initialMoney, GetCardBalance());
        Now = Now.AddSeconds(1);
        Assert.Equal(initialMoney + moneyPerMonday, GetCardBalance());
        Assert.Equal(initialMoney + moneyPerMonday, GetCardBalance());

        // however long the player waits, the card doesn't hold more than its limit
        Now = Now.AddYears(100);
        Assert.Equal("practice_card_full", GetPayments().account.key);
        Assert.Equal(maxMoney, GetCardBalance());

        // the player spends all of it; if the clock is then set back, this must not bring new money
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
                var offeredPackId = lowResourceOffers.GetPack(CurrencyType.SC, missingCoins, level);
                Assert.Equal(pack.gameProductId, offeredPackId);
            }
        }
    }

    [Fact]
    public void One_time_products_cannot_be_bought_twice()
    {
        // the player can't pay for the bundle again, even before the first one is delivered
        var bundleOrder = PayForProduct("starter_bundle").order!;
        AssertCannotPay("starter_bundle");
        CollectProduct("starter_bundle", bundleOrder.receipt);

        // ten weeks later, the player has enough money for a truck, which can be bought only once, too
        Player.Status.level = 15;
        Now = Now.AddDays(70);
        var truckOrder = PayForProduct("monster_truck").order!;
        CollectProduct("monster_truck", truckOrder.receipt);
        AssertCannotPay("starter_bundle");
        AssertCannotPay("monster_truck");

        // the player now uses this truck, and doesn't get a trailer with it
        var haulShop = Player.GetHaulShop(settings, Now);
        var currentTruck = haulShop.GetCarSelected()!;
        var hasTrailer = haulShop.boughtCarBucket;
        Assert.Equal("monster_truck", currentTruck.haulShopCarConfigId);
        Assert.True(currentTruck.hasPurchased);
        Assert.False(hasTrailer);

        // the free box needs no payment, but can be collected only once a day
        CollectProduct("free_box");
        AssertCannotCollect("free_box");
    }

    [Theory]
    [InlineData(CurrencyType.TOOL, 3, true)]
    [InlineData(CurrencyType.BRICK, 60, true)] // costs all gems of the player
    [InlineData(CurrencyType.BRICK, 61, false)] // costs one gem too many
    [InlineData(CurrencyType.TOOL, 0, false)]
    [InlineData(CurrencyType.TOOL, -5, false)]
    [InlineData(CurrencyType.TOOL, 1_500_000_000, false)]
    [InlineData(CurrencyType.GLASS, 1, false)]
    public void Gems_can_be_converted_only_into_tools_and_bricks(CurrencyType material, int amount, bool isSold)
    {
        const int initialGems = 60;

        Wallet.Gems = initialGems;
        var amountBefore = Wallet.GetAmountMaterial(material);
        var request = new ConvertCurrencyRequest { currencySubType = material, amount = amount };
        if (isSold)
            SendRequest<GameResponseBase>(PostConvertCurrency, request);
        else
            AssertRefused(PostConvertCurrency, request);

        // each piece of material costs one gem
        var boughtAmount = isSold ? amount : 0;
        Assert.Equal(amountBefore + boughtAmount, Wallet.GetAmountMaterial(material));
        Assert.Equal(initialGems - boughtAmount, Wallet.Gems);
    }

    [Fact]
    public void Support_gift_is_delivered_only_once()
    {
        const int giftAmount = 7;

        // the staff gives the player some gems
        SendRequest<object>("admin/tools/support-reward", CreateGift("HC"));
        AssertRefused("admin/tools/support-reward", CreateGift("pearls")); // there is no such currency

        // the player's game asks for gifts twice, and receives the gems only the first time
        var gemsBefore = Wallet.Gems;
        Assert.Single(ReceiveGifts());
        Assert.Empty(ReceiveGifts());
        Assert.Equal(gemsBefore + giftAmount, Wallet.Gems);

        RefundGroup[] ReceiveGifts() => SendRequest<ResponseGetSupportRefunds>(GetSupportRefunds).rewardList;

        static RefundGroup CreateGift(string currency) =>
            new() { rewardsData = [new() { rewardType = EnumType.CURRENCY, rewardSubType = currency, value = giftAmount }] };
    }
}

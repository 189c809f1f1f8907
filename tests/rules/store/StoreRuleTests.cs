using static Vantor.StoreSettings;

namespace Tests.Rules;

public sealed class StoreRuleTests
{
    static readonly DateTime noon = new(2030, 5, 1, 12, 0, 0, DateTimeKind.Utc);

    /// <summary>The store has shown the product for an hour. Timers start with this.</summary>
    static readonly StoreAvailabilityData shownSinceEleven = new() { startedDate = noon.AddHours(-1) };

    /// <summary>The rules are compared with the data of <see cref="SampleCustomer"/>. Rules about the level ignore the type of the comparison.</summary>
    [Theory]
    [InlineData(BehaviourRules.LEVEL, 5, "", true)]
    [InlineData(BehaviourRules.LEVEL, 6, "", false)]
    [InlineData(BehaviourRules.LEVEL, 5, "", true, ComparisonType.LESS_THAN)]
    [InlineData(BehaviourRules.DATE, 0, "2030-05-01T12:00:00Z", true)]
    [InlineData(BehaviourRules.DATE, 0, "2030-05-01T12:00:01Z", false)]
    [InlineData(BehaviourRules.DATE, 0, "soon", false)]
    [InlineData(BehaviourRules.TIMER_IN_MINUTES, 60, "", true)]
    [InlineData(BehaviourRules.TIMER_IN_MINUTES, 61, "", false)]
    [InlineData(BehaviourRules.PRODUCT_AMOUNT_BOUGHT_MORE_THAN, 2, "kit", true)]
    [InlineData(BehaviourRules.PRODUCT_AMOUNT_BOUGHT_MORE_THAN, 1, "other", false)]
    [InlineData(BehaviourRules.SC, 1000, "", true)]
    [InlineData(BehaviourRules.SC, 1000, "", false, ComparisonType.LESS_THAN)]
    [InlineData(BehaviourRules.SC, 1001, "", true, ComparisonType.LESS_THAN)]
    [InlineData(BehaviourRules.MATERIALS, 5, "GLASS", false)]
    [InlineData(BehaviourRules.MATERIALS, 5, "BRICK", true)]
    [InlineData(BehaviourRules.CAR_OWNED, 0, "van", true)]
    [InlineData(BehaviourRules.CAR_OWNED, 0, "truck", false)]
    [InlineData(BehaviourRules.IAP_SUCCESSFULLY_INITIALIZED, 0, "", false)]
    [InlineData(BehaviourRules.CUMULATIVE_PURCHASES, 3, "", true)]
    [InlineData(BehaviourRules.NONE, 0, "", false)]
    public void Store_rule_is_met_only_if_the_player_data_matches(BehaviourRules type, int value, string extraValue, bool isMet,
        ComparisonType comparison = ComparisonType.GREATER_THAN_OR_EQUAL)
    {
        var rule = new EntryRulesData { type = type, value = value, extraValue = extraValue, comparisonType = comparison };
        Assert.Equal(isMet, rule.IsMet(new SampleCustomer(), shownSinceEleven));
    }

    [Fact]
    public void Timer_rule_is_not_met_before_its_store_entry_is_shown()
    {
        var rule = new EntryRulesData { type = BehaviourRules.TIMER_IN_MINUTES };
        var neverShown = new StoreAvailabilityData { startedDate = null };
        Assert.False(rule.IsMet(new SampleCustomer(), neverShown));
    }

    [Fact]
    public void Product_is_added_to_its_store_group_once_between_its_dates()
    {
        // at noon on 1 May 2030, the store must add only the first product to the group
        var store = new StoreData
        {
            products =
            [
                CreateProduct("from_noon_on", showDate: "2030-05-01T12:00:00Z", hideDate: "2030-05-02"),
                CreateProduct("until_noon", showDate: "2030-04-01", hideDate: "2030-05-01T12:00:00Z"),
                CreateProduct("with_invalid_date", showDate: "2030-04-01", hideDate: "one day"),
                new() { gameProductId = "in_no_group" },
            ],
            storeVisual = [new() { groups = [new() { groupId = "group" }] }],
        };
        var page = store.storeVisual[0];

        // the second call must not add the product again
        AddProductsShownAtNoon();
        AddProductsShownAtNoon();
        var addedProduct = Assert.Single(page.groups[0].products);
        Assert.Equal("from_noon_on", addedProduct.gameProductId);

        void AddProductsShownAtNoon() => page.AddProductsToGroup(store.GetProductsToAddToGroupUsingShowByDate(noon));

        static ProductData CreateProduct(string id, string showDate, string hideDate) => new()
        {
            gameProductId = id,
            automaticAddToStoreGroupOnEnabled = "group",
            showWhen = [new() { type = BehaviourRules.DATE, extraValue = showDate }],
            hideWhen = [new() { type = BehaviourRules.DATE, extraValue = hideDate }],
        };
    }

    [Fact]
    public void Store_button_shows_the_tag_with_the_highest_priority()
    {
        // there is a promotion, but only at noon; none of the products is available yet
        var freeProduct = new ProductData { enabled = true, productCostType = CurrencyType.FREE };
        var productForAd = new ProductData { enabled = true, productCostType = CurrencyType.AD_WATCH };
        var store = new StoreData
        {
            products = [freeProduct, productForAd],
            buttonVisual = new() { tag = StoreTags.PROMO, startTagDate = noon, endTagDate = noon },
        };

        // the promotion is more important than a new product
        Assert.Equal(StoreTags.PROMO, store.GetButtonTag(noon, hasNewProduct: true));

        // after the promotion, the button announces the new product
        var afterPromotion = noon.AddSeconds(1);
        Assert.Equal(StoreTags.NEW, store.GetButtonTag(afterPromotion, hasNewProduct: true));

        // an available free product is more important than a new one
        freeProduct.IsAvailable = true;
        Assert.Equal(StoreTags.FREE, store.GetButtonTag(afterPromotion, hasNewProduct: true));

        // when the store no longer offers the free product, and there is no new one, the button must have no tag
        freeProduct.enabled = false;
        Assert.Equal(StoreTags.NONE, store.GetButtonTag(afterPromotion, hasNewProduct: false));
    }

    [Theory]
    [InlineData(true, "silver", "silver")]
    [InlineData(false, "silver", "gold")]
    [InlineData(false)]
    public void Product_reports_whether_it_has_exactly_one_type_of_mystery_box(bool hasOneType, params string[] boxTypes)
    {
        var boxes = boxTypes.Select(static type => new RewardValueDataWithString { rewardType = EnumType.MYSTERY_BOX, rewardSubType = type });
        var product = new ProductData { rewards = [.. boxes] };
        Assert.Equal(hasOneType, product.HasExactlyOneTypeOfMysteryBox);
    }

    /// <summary>A player who has bought the product "kit" twice, and owns the car "van".</summary>
    sealed class SampleCustomer : IStoreCustomer
    {
        public PlayerStoreData StoreHistory { get; } = new() { purchaseCount = 3, purchasedProducts = { ["kit"] = new() { amountBought = 2 } } };
        public PlayerWalletData Wallet { get; } = new()
        {
            Coins = 1000,
            Gems = 50,
            energy = 10,
            materialsWallet =
            {
                materialsData = [new() { currencyType = CurrencyType.TOOL, value = 4 }, new() { currencyType = CurrencyType.BRICK, value = 9 }],
            },
        };
        public PlayerStatusData LevelAndNetworth { get; } = new() { level = 5 };
        public PlayerHaulShopData HaulShop { get; } = new() { ownedHaulCars = [new("van", 8), new("truck")] };
        public bool CanPayWithRealMoney => false;
        public DateTime Now => noon;
    }
}

using static Vantor.StoreSettings;

namespace Tests.Rules;

public sealed class StoreRuleTests
{
    static readonly StoreAvailabilityData shownSinceEleven = new() { startedDate = new DateTime(2030, 5, 1, 11, 0, 0, DateTimeKind.Utc) };

    [Theory]
    [InlineData(BehaviourRules.LEVEL, 5, "", true)]
    [InlineData(BehaviourRules.LEVEL, 6, "", false)]
    [InlineData(BehaviourRules.LEVEL, 5, "", true, true)]
    [InlineData(BehaviourRules.DATE, 0, "2030-05-01T12:00:00Z", true)]
    [InlineData(BehaviourRules.DATE, 0, "2030-05-01T12:00:01Z", false)]
    [InlineData(BehaviourRules.DATE, 0, "soon", false)]
    [InlineData(BehaviourRules.TIMER_IN_MINUTES, 60, "", true)]
    [InlineData(BehaviourRules.TIMER_IN_MINUTES, 61, "", false)]
    [InlineData(BehaviourRules.PRODUCT_AMOUNT_BOUGHT_MORE_THAN, 2, "kit", true)]
    [InlineData(BehaviourRules.PRODUCT_AMOUNT_BOUGHT_MORE_THAN, 1, "other", false)]
    [InlineData(BehaviourRules.SC, 1000, "", true)]
    [InlineData(BehaviourRules.SC, 1000, "", false, true)]
    [InlineData(BehaviourRules.SC, 1001, "", true, true)]
    [InlineData(BehaviourRules.MATERIALS, 5, "GLASS", false)]
    [InlineData(BehaviourRules.MATERIALS, 5, "BRICK", true)]
    [InlineData(BehaviourRules.CAR_OWNED, 0, "van", true)]
    [InlineData(BehaviourRules.CAR_OWNED, 0, "truck", false)]
    [InlineData(BehaviourRules.IAP_SUCCESSFULLY_INITIALIZED, 0, "", false)]
    [InlineData(BehaviourRules.CUMULATIVE_PURCHASES, 3, "", true)]
    [InlineData(BehaviourRules.NONE, 0, "", false)]
    public void Store_rule_is_met_only_if_the_player_data_matches(BehaviourRules type, int value, string extraValue, bool isMet, bool isLess = false) =>
        Assert.Equal(isMet, new EntryRulesData
        {
            type = type,
            value = value,
            extraValue = extraValue,
            comparisonType = isLess ? ComparisonType.LESS_THAN : ComparisonType.GREATER_THAN_OR_EQUAL,
        }.IsMet(new SampleCustomer(), shownSinceEleven));

    [Fact]
    public void Timer_rule_is_not_met_before_its_store_entry_is_shown() =>
        Assert.False(new EntryRulesData { type = BehaviourRules.TIMER_IN_MINUTES }.IsMet(new SampleCustomer(), new()));

    [Fact]
    public void Product_is_added_to_its_store_group_once_between_its_dates()
    {
        var noon = new SampleCustomer().Now;

        ProductData Between(string id, string showDate, string hideDate) => new()
        {
            gameProductId = id,
            automaticAddToStoreGroupOnEnabled = "group",
            showWhen = [new() { type = BehaviourRules.DATE, extraValue = showDate }],
            hideWhen = [new() { type = BehaviourRules.DATE, extraValue = hideDate }],
        };

        var store = new StoreData
        {
            products = [Between("now", "2030-05-01T12:00:00Z", "2030-05-02"), Between("over", "2030-04-01", "2030-05-01T12:00:00Z"),
                Between("never", "2030-04-01", "one day"), new() { gameProductId = "other" }],
            storeVisual = [new() { groups = [new() { groupId = "group" }] }],
        };
        for (var builds = 0; builds < 2; builds++)
            store.storeVisual[0].AddProductsToGroup(store.GetProductsToAddToGroupUsingShowByDate(noon));
        Assert.Equal("now", Assert.Single(store.storeVisual[0].groups[0].products).gameProductId);
    }

    [Fact]
    public void Store_button_shows_the_tag_with_the_highest_priority()
    {
        var noon = new SampleCustomer().Now;
        var free = new ProductData { enabled = true, productCostType = CurrencyType.FREE };
        var store = new StoreData
        {
            products = [free, new() { enabled = true, productCostType = CurrencyType.AD_WATCH }],
            buttonVisual = new() { tag = StoreTags.PROMO, startTagDate = noon, endTagDate = noon },
        };
        Assert.Equal(StoreTags.PROMO, store.GetButtonTag(noon, hasNewProduct: true));
        Assert.Equal(StoreTags.NEW, store.GetButtonTag(noon.AddSeconds(1), hasNewProduct: true));
        free.IsAvailable = true;
        Assert.Equal(StoreTags.FREE, store.GetButtonTag(noon.AddSeconds(1), hasNewProduct: true));
        free.enabled = false;
        Assert.Equal(StoreTags.NONE, store.GetButtonTag(noon.AddSeconds(1), hasNewProduct: false));
    }

    [Theory]
    [InlineData(true, "silver", "silver")]
    [InlineData(false, "silver", "gold")]
    [InlineData(false)]
    public void Product_reports_whether_it_has_exactly_one_type_of_mystery_box(bool hasOneType, params string[] boxTypes) =>
        Assert.Equal(hasOneType, new ProductData
        {
            rewards = [.. boxTypes.Select(static box => new RewardValueDataWithString { rewardType = EnumType.MYSTERY_BOX, rewardSubType = box })],
        }.HasExactlyOneTypeOfMysteryBox);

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
        public PlayerStatusData LevelAndNetWorth { get; } = new() { level = 5 };
        public PlayerHaulShopData HaulShop { get; } = new() { ownedHaulCars = [new("van", 8), new("truck")] };
        public bool CanPayWithRealMoney => false;
        public DateTime Now { get; } = new(2030, 5, 1, 12, 0, 0, DateTimeKind.Utc);
    }
}

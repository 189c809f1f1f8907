namespace Tests.Rules.Auction;

public sealed class AuctionSettingsTests
{
    static readonly DateTime now = new(2026, 5, 1);

    readonly List<string> reports = [];
    readonly DatabaseGlobalSettingsScriptable settings;

    public AuctionSettingsTests()
    {
        settings = new(report: (fault, _) => reports.Add(fault));
        settings.Get<DatabaseItemsScriptable>().InitializeFromRemote([new() { id = "hat" }, new() { id = "drum" }, new() { id = "boot" }]);
        settings.Get<DatabaseAuctionPoolsScriptable>()
            .InitializeFromRemote([CreatePool("hats", ("hat", 1), ("drum", 0)),
                CreatePool("drums", ("drum", 2), ("hat", 1)), CreatePool("boots", ("boot", 1))]);
    }

    static SettingsItemPoolData CreatePool(string id, params (string Id, float Weight)[] items) =>
        new()
        {
            id = id,
            enabled = true,
            items = [.. items.Select(static item => new SettingsItemProbabilityData { itemConfigId = item.Id, probability = item.Weight })],
        };

    static SettingsPoolSpawnData CreateSpawn(int minLevel, params string[] poolIds) =>
        new() { minLevel = minLevel, pools = [.. poolIds.Select(static id => new SettingsAuctionPoolData { poolConfigId = id, probability = 1 })] };

    SettingsAuctionData AddAuction(SettingsAuctionData auction)
    {
        var auctions = settings.Get<DatabaseAuctionsScriptable>();
        auctions.InitializeFromRemote([auction]);
        auctions.InitializeAuctionsReferences();
        return auctions.GetAuctionById(auction.id)!;
    }

    [Fact]
    public void Available_auction_items_depend_on_the_player_level()
    {
        var auction = AddAuction(new()
        {
            id = "a",
            defaultPoolSpawn = [CreateSpawn(2, "hats"), CreateSpawn(5, "boots"), CreateSpawn(5, "drums", "lost")],
            unitOverride = [new() { items = [new() { itemConfigId = "unheard_of", probability = 1 }] }],
        });
        Assert.Equal(["hat", "unheard_of"], auction.GetAvailableAuctionItems(1).Keys);
        Assert.Equal(["drum", "hat", "unheard_of"], auction.GetAvailableAuctionItems(7).Keys);
        Assert.Contains("lost", Assert.Single(reports));
        Assert.Null(auction.GetAvailableAuctionItems(7)["unheard_of"]);
        Assert.True(auction.HasOneOfItems(["boot", "drum"], 7));
        Assert.Equal((2, auction.defaultPoolSpawn[1]), auction.GetActivePoolLevel(7));
        Assert.Equal((0, null), auction.GetActivePoolLevel(1));
    }

    [Theory]
    [InlineData(0, 1)]
    [InlineData(4, 3)]
    [InlineData(5, 5)]
    [InlineData(6, null)]
    public void Auction_entry_cost_depends_on_the_number_of_earlier_entries(int entryCount, int? expectedStep) =>
        Assert.Equal(expectedStep, new SettingsAuctionData
        {
            entrances = [new() { numEntries = 1 }, new() { numEntries = 3 }, new() { numEntries = 5 }],
        }.GetCostForCurrentNumEntries(entryCount)?.numEntries);

    [Fact]
    public void Discounted_energy_cost_of_an_auction_is_rounded_down()
    {
        var auction = new SettingsAuctionData
        {
            entrances = [new() { cost = [new() { currencySubType = "SC", price = 3 }, new() { currencySubType = "ENERGY", price = 10 }] }],
        };
        var economy = new EconomyConfigData { adEnergyDiscount = 0.25f };
        Assert.Equal(10, auction.GetCostEnergy(false, economy));
        Assert.Equal(7, auction.GetCostEnergy(true, economy));
        Assert.Null(new SettingsAuctionData().GetCostEnergy(true, economy));
    }

    [Theory]
    [InlineData(RequirementsType.ITEM_NOT_IN_CATALOG, "hat", false, true)]
    [InlineData(RequirementsType.COMPLETED_OTHER_PIN_GOALS, "pin", true, false)]
    [InlineData(RequirementsType.ONE_NORMAL_COLLECTION_COMPLETED_BY_RARITY, "RARE", true, false)]
    [InlineData(RequirementsType.ONE_NORMAL_COLLECTION_COMPLETED_BY_RARITY, "SHINY", false, false)]
    [InlineData(RequirementsType.PIN_LIMIT, "", true, true)]
    public void Auction_is_playable_only_if_the_player_meets_its_requirements(RequirementsType subType, string value, bool isOpenWhenDone, bool isOpenOtherwise)
    {
        var auction = new SettingsAuctionData { playableWhen = [new() { requirementType = EnumType.OTHER, requirementSubType = subType, value = value }] };

        bool IsPlayable(bool hasDone, params RequirementsType[] ignored) =>
            auction.IsPlayable(new PlayerData(), new UniformAuctionProgress(hasDone), now, ignored);

        Assert.Equal(isOpenWhenDone, IsPlayable(true));
        Assert.Equal(isOpenOtherwise, IsPlayable(false));
        Assert.True(IsPlayable(false, subType) && IsPlayable(true, subType));
    }

    [Fact]
    public void Normalized_item_probabilities_of_a_pool_add_up_to_1()
    {
        var pool = CreatePool("p", ("a", 1), ("b", 1), ("c", 2));
        Assert.Equal([0.25f, 0.25f, 0.5f], pool.GetNormalizedProbabilities().Select(static item => item.probability));
        Assert.Equal(2, pool.items[2].probability);
        Assert.Equal(0, CreatePool("none", ("a", 0)).GetNormalizedProbabilities()[0].probability);
    }

    [Fact]
    public void Dutch_auction_prices_fall_by_the_same_steps_as_bids_rise()
    {
        var rules = new SettingsClassicAuctionGameplayData
        {
            bidIncrements = [new() { maxValue = 100, increment = 10 }, new() { maxValue = 1000, increment = 50 }, new() { maxValue = 9000, increment = 500 }],
        };
        List<int> up = [50];
        while (up[^1] < 4000)
            up.Add(up[^1] + rules.GetIncrementForValue(up[^1]));
        List<int> down = [up[^1]];
        while (down[^1] > 50)
            down.Add(rules.GetNextDutchAuctionPrice(down[^1]));
        Assert.Equal(up, Enumerable.Reverse(down));
        Assert.Equal(up, up.ConvertAll(limit => rules.GetLowestWinningBid(50, limit)));
    }

    sealed class UniformAuctionProgress(bool hasDone) : IPlayerProgress
    {
        public bool HasCompletedMapPinGoals(string pinId) => hasDone;

        public bool HasCompletedCollectionOfRarity(Rarity rarity) => hasDone && rarity == Rarity.RARE;

        public bool HasDiscoveredItem(string itemConfigId) => hasDone;
    }
}

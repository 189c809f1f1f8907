namespace Tests.Rules.Auction;

public sealed class AuctionSettingsTests
{
    static readonly DateTime now = new(2026, 5, 1);

    readonly List<string> reportedFaults = [];
    readonly DatabaseGlobalSettingsScriptable settings;

    public AuctionSettingsTests()
    {
        settings = new(report: (fault, _) => reportedFaults.Add(fault));
        settings.Get<DatabaseItemsScriptable>().InitializeFromRemote([new() { id = "hat" }, new() { id = "drum" }, new() { id = "boot" }]);

        // each pool contains items with their probabilities; a drum is never drawn from the pool "hats"
        settings.Get<DatabaseAuctionPoolsScriptable>().InitializeFromRemote(
        [
            CreatePool("hats", ("hat", 1), ("drum", 0)),
            CreatePool("drums_and_hats", ("drum", 2), ("hat", 1)),
            CreatePool("boots", ("boot", 1)),
        ]);
    }

    static SettingsItemPoolData CreatePool(string id, params (string Id, float Weight)[] items) =>
        new()
        {
            id = id,
            enabled = true,
            items = [.. items.Select(static item => new SettingsItemProbabilityData { itemConfigId = item.Id, probability = item.Weight })],
        };

    /// <summary>Creates the settings for the pools that an auction uses from this player level on.</summary>
    static SettingsPoolSpawnData CreatePoolsFromLevel(int minLevel, params string[] poolIds) =>
        new() { minLevel = minLevel, pools = [.. poolIds.Select(static id => new SettingsAuctionPoolData { poolConfigId = id, probability = 1 })] };

    /// <summary>Adds an auction with these pools to the settings, and links it to the other settings.</summary>
    SettingsAuctionData AddAuction(params SettingsPoolSpawnData[] pools)
    {
        var auctions = settings.Get<DatabaseAuctionsScriptable>();
        auctions.InitializeFromRemote([new() { id = "auction", defaultPoolSpawn = [.. pools] }]);
        auctions.InitializeAuctionsReferences();
        return auctions.GetAuctionById("auction")!;
    }

    [Fact]
    public void Available_auction_items_depend_on_the_player_level()
    {
        var auction = AddAuction(
            CreatePoolsFromLevel(minLevel: 2, "hats"),
            CreatePoolsFromLevel(minLevel: 5, "boots"),
            CreatePoolsFromLevel(minLevel: 5, "drums_and_hats", "missing_pool"));

        // at every level, one of the units contains an item that isn't in the settings
        auction.unitOverride = [new() { items = [new() { itemConfigId = "missing_item", probability = 1 }] }];

        // a player below all these levels gets the items of the first pool
        Assert.Equal(["hat", "missing_item"], auction.GetAvailableAuctionItems(level: 1).Keys);

        // of the two entries for level 5, only the last one counts
        var itemsAtLevel7 = auction.GetAvailableAuctionItems(level: 7);
        Assert.Equal(["drum", "hat", "missing_item"], itemsAtLevel7.Keys);
        Assert.True(auction.HasOneOfItems(["boot", "drum"], level: 7));

        // the unknown pool must be reported, and the unknown item must have no settings
        Assert.Contains("missing_pool", Assert.Single(reportedFaults));
        Assert.Null(itemsAtLevel7["missing_item"]);
    }

    [Fact]
    public void Auction_pool_level_counts_the_levels_with_new_pools_that_the_player_has_reached()
    {
        var auction = AddAuction(
            CreatePoolsFromLevel(minLevel: 2, "hats"),
            CreatePoolsFromLevel(minLevel: 5, "boots"),
            CreatePoolsFromLevel(minLevel: 5, "drums_and_hats"));

        // level 7 is above both levels with new pools. The first of the two entries for level 5 counts as the highest one
        var (poolLevel, highestPools) = auction.GetActivePoolLevel(playerLevel: 7);
        Assert.Equal(2, poolLevel);
        Assert.Equal(auction.defaultPoolSpawn[1], highestPools);

        // level 1 is below both of them
        (poolLevel, highestPools) = auction.GetActivePoolLevel(playerLevel: 1);
        Assert.Equal(0, poolLevel);
        Assert.Null(highestPools);
    }

    [Theory]
    [InlineData(0, 1)]
    [InlineData(4, 3)]
    [InlineData(5, 5)]
    [InlineData(6, null)]
    public void Auction_entry_cost_depends_on_the_number_of_earlier_entries(int entryCount, int? expectedPriceNumber)
    {
        // each price applies until the number of the next one is reached; more than five entries aren't possible
        var auction = new SettingsAuctionData { entrances = [new() { numEntries = 1 }, new() { numEntries = 3 }, new() { numEntries = 5 }] };
        Assert.Equal(expectedPriceNumber, auction.GetCostForCurrentNumEntries(entryCount)?.numEntries);
    }

    [Fact]
    public void Discounted_energy_cost_of_an_auction_is_rounded_down()
    {
        var auction = new SettingsAuctionData
        {
            entrances = [new() { cost = [new() { currencySubType = "SC", price = 3 }, new() { currencySubType = "ENERGY", price = 10 }] }],
        };
        var economy = new EconomyConfigData { adEnergyDiscount = 0.25f };
        Assert.Equal(10, auction.GetCostEnergy(hasDiscount: false, economy));
        Assert.Equal(7, auction.GetCostEnergy(hasDiscount: true, economy)); // 7.5, rounded down

        // an auction without prices costs no energy
        Assert.Null(new SettingsAuctionData().GetCostEnergy(hasDiscount: true, economy));
    }

    [Theory]
    [InlineData(RequirementsType.ITEM_NOT_IN_CATALOG, "hat", false, true)]
    [InlineData(RequirementsType.COMPLETED_OTHER_PIN_GOALS, "pin", true, false)]
    [InlineData(RequirementsType.ONE_NORMAL_COLLECTION_COMPLETED_BY_RARITY, "RARE", true, false)]
    [InlineData(RequirementsType.ONE_NORMAL_COLLECTION_COMPLETED_BY_RARITY, "SHINY", false, false)] // there is no such rarity
    [InlineData(RequirementsType.PIN_LIMIT, "", true, true)] // isn't about the player's progress
    public void Auction_is_playable_only_if_the_player_meets_its_requirements(RequirementsType subType, string value,
        bool isPlayableWithProgress, bool isPlayableWithoutProgress)
    {
        var auction = new SettingsAuctionData { playableWhen = [new() { requirementType = EnumType.OTHER, requirementSubType = subType, value = value }] };
        Assert.Equal(isPlayableWithProgress, IsPlayable(hasProgress: true));
        Assert.Equal(isPlayableWithoutProgress, IsPlayable(hasProgress: false));

        // without the requirement, the auction must always be playable
        Assert.True(IsPlayable(hasProgress: true, ignoredRequirements: subType));
        Assert.True(IsPlayable(hasProgress: false, ignoredRequirements: subType));

        bool IsPlayable(bool hasProgress, params RequirementsType[] ignoredRequirements) =>
            auction.IsPlayable(new PlayerData(), new UniformAuctionProgress(hasProgress), now, ignoredRequirements);
    }

    [Fact]
    public void Normalized_item_probabilities_of_a_pool_add_up_to_1()
    {
        var pool = CreatePool("p", ("a", 1), ("b", 1), ("c", 2));
        Assert.Equal([0.25f, 0.25f, 0.5f], pool.GetNormalizedProbabilities().Select(static item => item.probability));

        // the pool itself must not change
        Assert.Equal(2, pool.items[2].probability);

        // without any probability, there is nothing to divide by
        var emptyPool = CreatePool("none", ("a", 0));
        Assert.Equal(0, emptyPool.GetNormalizedProbabilities()[0].probability);
    }

    [Fact]
    public void Dutch_auction_prices_fall_by_the_same_steps_as_bids_rise()
    {
        var rules = new SettingsClassicAuctionGameplayData
        {
            bidIncrements = [new() { maxValue = 100, increment = 10 }, new() { maxValue = 1000, increment = 50 }, new() { maxValue = 9000, increment = 500 }],
        };

        // the bids rise from 50 to at least 4000
        const int startingPrice = 50;
        List<int> risingBids = [startingPrice];
        while (risingBids[^1] < 4000)
            risingBids.Add(risingBids[^1] + rules.GetIncrementForValue(risingBids[^1]));

        // the prices fall from the last bid to 50, and must be the same amounts
        List<int> fallingPrices = [risingBids[^1]];
        while (fallingPrices[^1] > startingPrice)
            fallingPrices.Add(rules.GetNextDutchAuctionPrice(fallingPrices[^1]));
        Assert.Equal(risingBids, Enumerable.Reverse(fallingPrices));

        // a rival whose limit is one of these bids must be able to make exactly this bid
        Assert.Equal(risingBids, risingBids.ConvertAll(limit => rules.GetLowestWinningBid(startingPrice, limit)));
    }

    /// <summary>The progress of a player who has reached everything that an auction can require, or nothing.</summary>
    sealed class UniformAuctionProgress(bool hasProgress) : IPlayerProgress
    {
        public bool HasCompletedMapPinGoals(string pinId) => hasProgress;

        public bool HasCompletedCollectionOfRarity(Rarity rarity) => hasProgress && rarity == Rarity.RARE;

        public bool HasDiscoveredItem(string itemConfigId) => hasProgress;
    }
}

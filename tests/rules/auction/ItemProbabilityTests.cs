namespace Tests.Rules.Auction;

public sealed class ItemProbabilityTests
{
    readonly ItemProbabilityCalculator calculator;

    public ItemProbabilityTests()
    {
        var pools = new DatabaseAuctionPoolsScriptable();
        pools.InitializeFromRemote(
        [
            // the second entry for the same item must be ignored
            new() { id = "hats", enabled = true, items = [CreateItem("hat", 0.2f), CreateItem("hat", 0.9f)] },
            new() { id = "disabled", enabled = false, items = [CreateItem("drum", 1)] },
        ]);
        calculator = new(pools);
    }

    static SettingsItemProbabilityData CreateItem(string id, float probability) => new() { itemConfigId = id, probability = probability };

    /// <param name="extraPoolProbability">The probability of additional items in each unit. With 0, there are none. Their minimum level has no effect.</param>
    /// <param name="hatProbability">The probability of a hat in an additional unit, which has its own item list. With 0, there is no such unit.</param>
    static SettingsAuctionData CreateAuction(int unitCount, float extraPoolProbability = 0, float hatProbability = 0) => new()
    {
        unitAmount = unitCount,
        defaultPoolSpawn = [FillSpawn(new SettingsPoolSpawnData())],
        extraPoolSpawn = extraPoolProbability == 0 ? [] : [FillSpawn(new SettingsExtraPoolSpawnData { probability = extraPoolProbability, minLevel = 99 })],
        unitOverride = hatProbability == 0 ? [] : [new() { items = [CreateItem("hat", hatProbability)] }],
    };

    /// <summary>Lets two or three items be drawn. Of the three pools, only the one with hats can be used.</summary>
    static T FillSpawn<T>(T spawn) where T : SettingsPoolSpawnData
    {
        spawn.minItems = 2;
        spawn.maxItems = 3;
        spawn.pools =
        [
            new() { poolConfigId = "hats", probability = 0.5f },
            new() { poolConfigId = "disabled", probability = 1 },
            new() { poolConfigId = "missing_pool", probability = 1 },
        ];
        return spawn;
    }

    // probability that an auction unit contains no hat: there are 2.5 draws on average, and each yields a hat with a probability of 0.1
    static readonly double noHatProbability = Math.Pow(0.9, 2.5);

    public static TheoryData<SettingsAuctionData, string, double> ProbabilityCases => new()
    {
        { CreateAuction(1), "hat", 1 - noHatProbability },
        { CreateAuction(3), "hat", 1 - Math.Pow(noHatProbability, 3) },
        { CreateAuction(0, hatProbability: 0.4f), "hat", 0.4 },

        // in half of the units, there are additional items, which contain a hat as often as the normal ones
        { CreateAuction(1, extraPoolProbability: 0.5f), "hat", 1 - noHatProbability * (1 - (1 - noHatProbability) * 0.5) },

        // no pool that can be used contains these items
        { CreateAuction(1), "drum", 0 },
        { CreateAuction(1), "missing_item", 0 },
    };

    [Theory]
    [MemberData(nameof(ProbabilityCases))]
    public void Item_probability_in_an_auction_depends_on_units_pools_and_draws(SettingsAuctionData auction, string itemConfigId, double expectedProbability) =>
        Assert.Equal(expectedProbability, calculator.GetProbabilityForItemInAuction(auction, itemConfigId, level: 1), 1e-6);

    [Fact]
    public void First_auction_with_the_highest_item_probability_is_recommended()
    {
        SettingsAuctionData[] auctions = [CreateAuction(unitCount: 1), CreateAuction(unitCount: 2), CreateAuction(unitCount: 2)];
        Assert.Same(auctions[1], calculator.GetAuctionWithHighestProbabilityForItems(auctions, ["hat", "drum"], level: 1).Auction);

        // no auction can contain a drum
        Assert.Null(calculator.GetAuctionWithHighestProbabilityForItems(auctions, ["drum"], level: 1).Auction);
    }

    [Fact]
    public void Auctions_are_ranked_by_their_chance_for_an_item_category_or_rarity()
    {
        var settings = new DatabaseGlobalSettingsScriptable();
        settings.Get<DatabaseItemsScriptable>().InitializeFromRemote([new() { id = "hat", category = "clothes", rarity = Rarity.RARE }, new() { id = "rock" }]);
        var pools = settings.Get<DatabaseAuctionPoolsScriptable>();
        pools.InitializeFromRemote([new() { id = "hats", enabled = true, items = [CreateItem("hat", 0.2f), CreateItem("rock", 0.8f)] }]);

        // an auction with more units is more likely to contain an item
        var database = settings.Get<DatabaseAuctionsScriptable>();
        database.InitializeFromRemote(
        [
            CreateNamedAuction("small", unitCount: 1),
            CreateNamedAuction("large", unitCount: 4),
            CreateNamedAuction("empty", unitCount: 0),
        ]);
        database.InitializeAuctionsReferences();
        var auctions = database.auctions;
        var ranking = new ItemProbabilityCalculator(pools);

        var auctionsForRareItems = ranking.GetMostLikelyAuctionItemsRarity(playerLevel: 1, auctions, [Rarity.RARE]);
        Assert.Equal(["large", "small", "empty"], auctionsForRareItems.Select(static result => result.data.id));

        // the large auction is the best one for clothes, and no auction contains anything for music
        Assert.Equal("large", ranking.GetMostLikelyAuctionItemsCategory(playerLevel: 1, auctions, "clothes")[0].data.id);
        Assert.Empty(ranking.GetMostLikelyAuctionItemsCategory(playerLevel: 1, auctions, "music"));

        // the rock has no category
        Assert.Equal(["clothes"], ranking.GetMostLikelyCategoriesInAuction(playerLevel: 1, auctions[0]).Select(static result => result.data));
    }

    static SettingsAuctionData CreateNamedAuction(string id, int unitCount)
    {
        var auction = CreateAuction(unitCount);
        auction.id = id;
        return auction;
    }
}

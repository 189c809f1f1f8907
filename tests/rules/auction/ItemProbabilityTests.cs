namespace Tests.Rules.Auction;

public sealed class ItemProbabilityTests
{
    readonly ItemProbabilityCalculator calculator;

    public ItemProbabilityTests()
    {
        var pools = new DatabaseAuctionPoolsScriptable();
        pools.InitializeFromRemote([Pool("hats", true, ("hat", 0.2f), ("hat", 0.9f)), Pool("closed", false, ("drum", 1))]);
        calculator = new(pools);

        static SettingsItemPoolData Pool(string id, bool enabled, params (string Id, float Chance)[] items) => new()
        {
            id = id,
            enabled = enabled,
            items = [.. items.Select(static item => new SettingsItemProbabilityData { itemConfigId = item.Id, probability = item.Chance })],
        };
    }

    static SettingsAuctionData CreateAuction(int unitCount, float extraPoolProbability = 0, float hatProbability = 0) => new()
    {
        unitAmount = unitCount,
        defaultPoolSpawn = [FillSpawn(new SettingsPoolSpawnData())],
        extraPoolSpawn = extraPoolProbability == 0 ? [] : [FillSpawn(new SettingsExtraPoolSpawnData { probability = extraPoolProbability, minLevel = 99 })],
        unitOverride = hatProbability == 0 ? [] : [new() { items = [new() { itemConfigId = "hat", probability = hatProbability }] }],
    };

    static T FillSpawn<T>(T spawn) where T : SettingsPoolSpawnData
    {
        spawn.minItems = 2;
        spawn.maxItems = 3;
        spawn.pools = [new() { poolConfigId = "hats", probability = 0.5f }, new() { poolConfigId = "closed", probability = 1 },
            new() { poolConfigId = "nowhere", probability = 1 }];
        return spawn;
    }

    // probability that an auction unit contains no hat: there are 2.5 draws on average, and each yields a hat with a probability of 0.1
    static readonly double noHatProbability = Math.Pow(0.9, 2.5);

    public static TheoryData<SettingsAuctionData, string, double> ProbabilityCases => new()
    {
        { CreateAuction(1), "hat", 1 - noHatProbability },
        { CreateAuction(3), "hat", 1 - Math.Pow(noHatProbability, 3) },
        { CreateAuction(0, hatProbability: 0.4f), "hat", 0.4 },
        { CreateAuction(1, extraPoolProbability: 0.5f), "hat", 1 - noHatProbability * (1 - (1 - noHatProbability) * 0.5) },
        { CreateAuction(1), "drum", 0 },
        { CreateAuction(1), "unheard of", 0 },
    };

    [Theory]
    [MemberData(nameof(ProbabilityCases))]
    public void Item_probability_in_an_auction_depends_on_units_pools_and_draws(SettingsAuctionData auction, string itemConfigId, double expectedProbability) =>
        Assert.Equal(expectedProbability, calculator.GetProbabilityForItemInAuction(auction, itemConfigId, level: 1), 1e-6);

    [Fact]
    public void First_auction_with_the_highest_item_probability_is_recommended()
    {
        SettingsAuctionData[] auctions = [CreateAuction(1), CreateAuction(2), CreateAuction(2)];
        Assert.Same(auctions[1], calculator.GetAuctionWithHighestProbabilityForItems(auctions, ["hat", "drum"], 1).Auction);
        Assert.Null(calculator.GetAuctionWithHighestProbabilityForItems(auctions, ["drum"], 1).Auction);
    }

    [Fact]
    public void Auctions_are_ranked_by_their_chance_for_an_item_category_or_rarity()
    {
        var settings = new DatabaseGlobalSettingsScriptable();
        settings.Get<DatabaseItemsScriptable>().InitializeFromRemote([new() { id = "hat", category = "clothes", rarity = Rarity.RARE }, new() { id = "rock" }]);
        settings.Get<DatabaseAuctionPoolsScriptable>().InitializeFromRemote([new()
        {
            id = "hats",
            enabled = true,
            items = [new() { itemConfigId = "hat", probability = 0.2f }, new() { itemConfigId = "rock", probability = 0.8f }],
        }]);
        var auctions = settings.Get<DatabaseAuctionsScriptable>();
        auctions.InitializeFromRemote([Named("few", 1), Named("many", 4), Named("none", 0)]);
        auctions.InitializeAuctionsReferences();
        SettingsAuctionData[] all = [.. new[] { "few", "many", "none" }.Select(id => auctions.GetAuctionById(id)!)];
        var ranking = new ItemProbabilityCalculator(settings.Get<DatabaseAuctionPoolsScriptable>());

        Assert.Equal(["many", "few", "none"], ranking.GetMostLikelyAuctionItemsRarity(1, all, [Rarity.RARE]).Select(static result => result.data.id));
        Assert.Equal("many", ranking.GetMostLikelyAuctionItemsCategory(1, all, "clothes")[0].data.id);
        Assert.Empty(ranking.GetMostLikelyAuctionItemsCategory(1, all, "music"));
        Assert.Equal(["clothes"], ranking.GetMostLikelyCategoriesInAuction(1, all[0]).Select(static result => result.data));

        static SettingsAuctionData Named(string id, int unitCount)
        {
            var auction = CreateAuction(unitCount);
            auction.id = id;
            return auction;
        }
    }
}

namespace Tests.Rules.Auction;

public sealed class ItemProbabilityTests
{
    readonly ItemProbabilityCalculator calculator;

    public ItemProbabilityTests()
    {
        var pools = new DatabaseAuctionPoolsScriptable();
        pools.InitializeFromRemote(
        [
            // the second entry for a hat must be ignored
            new() { id = "hats", enabled = true, items = [CreateItem("hat", 0.2f), CreateItem("hat", 0.9f)] },

            // no item can be drawn from a disabled pool
            new() { id = "disabled", enabled = false, items = [CreateItem("drum", 1)] },
        ]);
        calculator = new(pools);
    }

    static SettingsItemProbabilityData CreateItem(string id, float probability) => new() { itemConfigId = id, probability = probability };

    /// <summary>Creates an auction whose units contain two or three items each.</summary>
    /// <param name="additionalItemsProbability">How likely it is that a unit contains two or three items more.</param>
    /// <param name="hatProbability">If this isn't 0, there is one more unit, which contains a hat with this probability and nothing else.</param>
    static SettingsAuctionData CreateAuction(int unitCount, float additionalItemsProbability = 0, float hatProbability = 0)
    {
        var auction = new SettingsAuctionData { unitAmount = unitCount, defaultPoolSpawn = [WithTwoOrThreeItems(new SettingsPoolSpawnData())] };
        if (additionalItemsProbability > 0)
        {
            // the minimum level must have no effect on the probabilities
            var additionalItems = new SettingsExtraPoolSpawnData { probability = additionalItemsProbability, minLevel = 99 };
            auction.extraPoolSpawn = [WithTwoOrThreeItems(additionalItems)];
        }

        if (hatProbability > 0)
            auction.unitOverride = [new() { items = [CreateItem("hat", hatProbability)] }];
        return auction;
    }

    /// <summary>Adds the settings for two or three items, drawn from three pools, of which only the one with hats can be used.</summary>
    static T WithTwoOrThreeItems<T>(T itemSettings) where T : SettingsPoolSpawnData
    {
        itemSettings.minItems = 2;
        itemSettings.maxItems = 3;
        itemSettings.pools =
        [
            new() { poolConfigId = "hats", probability = 0.5f },
            new() { poolConfigId = "disabled", probability = 1 },
            new() { poolConfigId = "missing_pool", probability = 1 },
        ];
        return itemSettings;
    }

    // probability that an auction unit contains no hat: there are 2.5 draws on average, and each yields a hat with a probability of 0.1
    static readonly double noHatProbability = Math.Pow(0.9, 2.5);

    public static TheoryData<SettingsAuctionData, string, double> ProbabilityCases => new()
    {
        { CreateAuction(1), "hat", 1 - noHatProbability },
        { CreateAuction(3), "hat", 1 - Math.Pow(noHatProbability, 3) },
        { CreateAuction(0, hatProbability: 0.4f), "hat", 0.4 },

        // in half of the units, there are additional items, which contain a hat as often as the normal ones
        { CreateAuction(1, additionalItemsProbability: 0.5f), "hat", 1 - noHatProbability * (1 - (1 - noHatProbability) * 0.5) },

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
        // all auctions contain hats, which are rare clothes, and rocks, which are common and have no category
        var settings = new DatabaseGlobalSettingsScriptable();
        settings.Get<DatabaseItemsScriptable>().InitializeFromRemote([new() { id = "hat", category = "clothes", rarity = Rarity.RARE }, new() { id = "rock" }]);
        var pools = settings.Get<DatabaseAuctionPoolsScriptable>();
        pools.InitializeFromRemote([new() { id = "hats", enabled = true, items = [CreateItem("hat", 0.2f), CreateItem("rock", 0.8f)] }]);

        // the more units an auction has, the more likely it contains a rare item
        var auctions = AddAuctions(settings, ("small", 1), ("large", 4), ("empty", 0));
        var itemProbabilities = new ItemProbabilityCalculator(pools);
        var auctionsForRareItems = itemProbabilities.GetMostLikelyAuctionItemsRarity(playerLevel: 1, auctions, [Rarity.RARE]);
        Assert.Equal(["large", "small", "empty"], auctionsForRareItems.Select(static result => result.data.id));

        // the same is true for clothes
        var auctionsForClothes = itemProbabilities.GetMostLikelyAuctionItemsCategory(playerLevel: 1, auctions, "clothes");
        Assert.Equal("large", auctionsForClothes[0].data.id);

        // no auction contains an item of the category "music"
        Assert.Empty(itemProbabilities.GetMostLikelyAuctionItemsCategory(playerLevel: 1, auctions, "music"));

        // clothes are the only category in the small auction, because rocks have none
        var categories = itemProbabilities.GetMostLikelyCategoriesInAuction(playerLevel: 1, auctions[0]);
        Assert.Equal(["clothes"], categories.Select(static result => result.data));
    }

    /// <summary>Adds auctions to the settings, and links them to their items and pools. Returns all auctions of the settings.</summary>
    static List<SettingsAuctionData> AddAuctions(DatabaseGlobalSettingsScriptable settings, params (string Id, int UnitCount)[] newAuctions)
    {
        var database = settings.Get<DatabaseAuctionsScriptable>();
        database.InitializeFromRemote([.. newAuctions.Select(static newAuction =>
        {
            var auction = CreateAuction(newAuction.UnitCount);
            auction.id = newAuction.Id;
            return auction;
        })]);
        database.InitializeAuctionsReferences();
        return database.auctions;
    }
}

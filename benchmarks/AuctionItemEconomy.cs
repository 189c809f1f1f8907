namespace Bench;

/// <summary>Calculates how varied the items of each auction on the main road are for a player who returns often, and how many items belong to the auction's own
/// categories.</summary>
static class AuctionItemEconomy
{
    const int LotCount = 1000, LotsPerGroup = 10;

    static readonly Lazy<ItemVariety[]> results = new(static () =>
    {
        var auctions = BenchmarkSettings.Settings.Get<DatabaseAuctionsScriptable>().auctions;
        ItemVariety[] results = [.. auctions.Where(static auction => auction.IsOnMainTrail)
            .SelectMany(AuctionAtLevel.GetPriceLevels).AsParallel().AsOrdered().Select(SimulateAuction)];
        Console.WriteLine($"{"stop",-12} {"level",5} {"again",6} {"kinds in ten",12} {"its own",8} {"else",5}");
        foreach (var one in results)
            Console.WriteLine($"{one.Auction.Settings.id,-12} {one.Auction.Level,5} {one.RepeatedPercent,5:0}% {one.DifferentItems,12:0} {one.OwnCategoryPercent,7:0}% {one.UsualCategoryPercent,4:0}%");
        return results;
    });

    public static IEnumerable<Figure> All =>
    [
        new("economy", "items that appear twice in one auction", "", 0, static () => results.Value.Sum(static one => one.DuplicateCount)),
        new("economy", "items that the previous auction also contained", "%", 22,
            static () => results.Value.Where(static one => !one.IsLate).Max(static one => one.RepeatedPercent)),
        new("economy", "the same, at levels far above the auction's own", "%", 35,
            static () => results.Value.Where(static one => one.IsLate).Max(static one => one.RepeatedPercent)),
        new("economy", "items of an auction's own categories: missing to 1.3 × the usual", "", 0,
            static () => results.Value.Max(static one => Math.Max(0, 1.3 - one.OwnCategoryPercent / one.UsualCategoryPercent))),
    ];

    static ItemVariety SimulateAuction(AuctionAtLevel auction)
    {
        var itemIdsByLot = DrawItems(auction.Settings, auction.Level);
        var usualItemIdsByLot = DrawItems(CreateAuctionWithUsualItems(auction.Settings), auction.Level);
        var ownCategories = GetOwnCategories(auction.Settings);
        return new(auction,
            DuplicateCount: itemIdsByLot.Sum(static itemIds => itemIds.Length - itemIds.Distinct().Count()),
            RepeatedPercent: GetRepeatedPercent(itemIdsByLot),
            DifferentItems: itemIdsByLot.Chunk(LotsPerGroup).Average(static lots => lots.SelectMany(static lot => lot).Distinct().Count()),
            OwnCategoryPercent: GetPercentInCategories(itemIdsByLot, ownCategories),
            UsualCategoryPercent: GetPercentInCategories(usualItemIdsByLot, ownCategories));
    }

    /// <summary>Returns a copy of the auction that draws items from the pools that all other auctions use, and not from its own.</summary>
    static SettingsAuctionData CreateAuctionWithUsualItems(SettingsAuctionData auction)
    {
        var copy = GameJson.Deserialize<SettingsAuctionData>(GameJson.Serialize(auction))!;
        foreach (var pool in copy.defaultPoolSpawn.SelectMany(static spawn => spawn.pools))
            pool.poolConfigId = pool.poolConfigId.Replace($"{copy.id}_", "finds_");
        return copy;
    }

    /// <summary>Returns the categories of all items in the auction's own pools.</summary>
    static HashSet<string> GetOwnCategories(SettingsAuctionData auction)
    {
        var ownPools = BenchmarkSettings.Settings.Get<DatabaseAuctionPoolsScriptable>().pools
            .Where(pool => pool.id.StartsWith($"{auction.id}_", StringComparison.Ordinal));
        return [.. ownPools.SelectMany(static pool => pool.items).Select(static item => GetCategory(item.itemConfigId))];
    }

    /// <summary>Returns the percentage of items that the auction before also contained.</summary>
    static double GetRepeatedPercent(string[][] itemIdsByLot)
    {
        var repeatedCount = 0;
        var itemCount = 0;
        for (var index = 1; index < itemIdsByLot.Length; index++)
        {
            repeatedCount += itemIdsByLot[index].Count(itemIdsByLot[index - 1].Contains);
            itemCount += itemIdsByLot[index].Length;
        }

        return 100.0 * repeatedCount / itemCount;
    }

    static double GetPercentInCategories(string[][] itemIdsByLot, HashSet<string> categories)
    {
        var itemIds = itemIdsByLot.SelectMany(static lot => lot).ToArray();
        return 100.0 * itemIds.Count(id => categories.Contains(GetCategory(id))) / itemIds.Length;
    }

    static string GetCategory(string itemConfigId) => BenchmarkSettings.Settings.Get<DatabaseItemsScriptable>().GetItemById(itemConfigId)!.Data.category;

    /// <summary>Creates many auctions one after another for the same player, and returns the item ids of each.</summary>
    static string[][] DrawItems(SettingsAuctionData auction, int level)
    {
        var lotFactory = new AuctionLotFactory(BenchmarkSettings.Settings);
        var random = new Random(17);
        var recentItems = new RecentAuctionItemsRecord();
        var itemIdsByLot = new string[LotCount][];
        for (var index = 0; index < LotCount; index++)
        {
            var lot = lotFactory.CreateLot(auction, level, random, DateTime.UnixEpoch, recentItems.kinds);
            recentItems.AddItemsFromLot(lot);
            itemIdsByLot[index] = [.. lot.Items.Select(static item => item.itemConfigId)];
        }

        return itemIdsByLot;
    }

    /// <param name="RepeatedPercent">The percentage of items that the auction before also contained.</param>
    /// <param name="DifferentItems">The number of different items in ten auctions.</param>
    /// <param name="OwnCategoryPercent">The percentage of items from the auction's own categories.</param>
    /// <param name="UsualCategoryPercent">The same percentage, if the items were drawn as in all other auctions.</param>
    sealed record ItemVariety(AuctionAtLevel Auction, int DuplicateCount, double RepeatedPercent,
        double DifferentItems, double OwnCategoryPercent, double UsualCategoryPercent)
    {
        /// <summary>True for levels far above the auction's own level. The auction then contains so many epic items that repetitions can't be
        /// avoided.</summary>
        public bool IsLate => Auction.Settings.GetBaseExperience(Auction.Level) > Auction.Settings.baseExperience;
    }
}

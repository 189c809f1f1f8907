namespace Bench;

/// <summary>Calculates how varied the items of each auction on the main road are for a player who returns often, and how many items belong to the auction's own
/// categories.</summary>
static class AuctionItemEconomy
{
    const int LotCount = 1000, LotsPerGroup = 10;

    static readonly Lazy<ItemVariety[]> results = new(static () =>
    {
        var auctions = BenchmarkSettings.Settings.Get<DatabaseAuctionsScriptable>().auctions;
        ItemVariety[] results = [.. auctions.Where(static auction => auction.IsOnCoastRoad)
            .SelectMany(AuctionAtLevel.GetPriceLevels).AsParallel().AsOrdered().Select(SimulateAuction)];
        Console.WriteLine($"{"stop",-12} {"level",5} {"again",6} {"kinds in ten",12} {"its own",8} {"else",5}");
        foreach (var one in results)
            Console.WriteLine($"{one.Auction.Auction.id,-12} {one.Auction.Level,5} {one.RepeatedPercent,5:0}% {one.DifferentItems,12:0} {one.OwnCategoryPercent,7:0}% {one.UsualCategoryPercent,4:0}%");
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

    static ItemVariety SimulateAuction(AuctionAtLevel step)
    {
        var usualAuction = GameJson.Deserialize<SettingsAuctionData>(GameJson.Serialize(step.Auction))!;
        foreach (var pool in usualAuction.defaultPoolSpawn.SelectMany(static spawn => spawn.pools))
            pool.poolConfigId = pool.poolConfigId.Replace($"{usualAuction.id}_", "finds_");
        var ownCategories = BenchmarkSettings.Settings.Get<DatabaseAuctionPoolsScriptable>().pools
            .Where(pool => pool.id.StartsWith($"{usualAuction.id}_", StringComparison.Ordinal))
            .SelectMany(static pool => pool.items).Select(static item => GetCategory(item.itemConfigId)).ToHashSet();
        var lots = DrawItems(step.Auction, step.Level);
        return new(step,
            lots.Sum(static lot => lot.Length - lot.Distinct().Count()),
            100.0 * lots.Zip(lots.Skip(1)).Sum(static pair => pair.Second.Count(pair.First.Contains)) / lots.Skip(1).Sum(static lot => lot.Length),
            lots.Chunk(LotsPerGroup).Average(static tenLots => tenLots.SelectMany(static lot => lot).Distinct().Count()),
            GetOwnPercent(lots), GetOwnPercent(DrawItems(usualAuction, step.Level)));

        double GetOwnPercent(string[][] createdLots) =>
            100.0 * createdLots.Sum(lot => lot.Count(id => ownCategories.Contains(GetCategory(id)))) / createdLots.Sum(static lot => lot.Length);
    }

    static string GetCategory(string itemConfigId) => BenchmarkSettings.Settings.Get<DatabaseItemsScriptable>().GetItemById(itemConfigId)!.Data.category;

    /// <summary>Creates many auctions one after another for the same player, and returns the item ids of each.</summary>
    static string[][] DrawItems(SettingsAuctionData auction, int level)
    {
        var lotFactory = new AuctionLotFactory(BenchmarkSettings.Settings);
        var random = new Random(17);
        var recentItems = new RecentAuctionItemsRecord();
        return [.. Enumerable.Range(0, LotCount).Select(_ =>
        {
            var lot = lotFactory.CreateLot(auction, level, random, DateTime.UnixEpoch, recentItems.kinds);
            recentItems.AddItemsFromLot(lot);
            return lot.units.SelectMany(static unit => unit.items).Select(static item => item.itemConfigId).ToArray();
        })];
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
        public bool IsLate => Auction.Auction.GetBaseExperience(Auction.Level) > Auction.Auction.baseExperience;
    }
}

namespace Bench;

/// <summary>Calculates how varied the items of each auction on the main road are for a player who returns often, and how many items belong to the auction's own
/// categories.</summary>
static class AuctionItemEconomy
{
    const int Lots = 1000, Together = 10;

    /// <param name="Again">The percentage of items that the auction before also contained.</param>
    /// <param name="Kinds">The number of different items in ten auctions.</param>
    /// <param name="Own">The percentage of items from the auction's own categories.</param>
    /// <param name="Usual">The same percentage, if the items were drawn as in all other auctions.</param>
    sealed record Result(AuctionAtLevel Step, int Twice, double Again, double Kinds, double Own, double Usual)
    {
        /// <summary>True for levels far above the auction's own level. The auction then contains so many epic items that repetitions can't be
        /// avoided.</summary>
        public bool IsLate => Step.Auction.GetBaseExperience(Step.Level) > Step.Auction.baseExperience;
    }

    static readonly Lazy<Result[]> results = new(static () =>
    {
        var auctions = BenchmarkSettings.Settings.Get<DatabaseAuctionsScriptable>().auctions;
        Result[] results = [.. auctions.Where(static auction => auction.IsOnRoad).SelectMany(AuctionAtLevel.GetSteps).AsParallel().AsOrdered().Select(Play)];
        Console.WriteLine($"{"stop",-12} {"level",5} {"again",6} {"kinds in ten",12} {"its own",8} {"else",5}");
        foreach (var one in results)
            Console.WriteLine($"{one.Step.Auction.id,-12} {one.Step.Level,5} {one.Again,5:0}% {one.Kinds,12:0} {one.Own,7:0}% {one.Usual,4:0}%");
        return results;
    });

    public static IEnumerable<Figure> All =>
    [
        new("economy", "items that appear twice in one auction", "", 0, static () => results.Value.Sum(static one => one.Twice)),
        new("economy", "items that the previous auction also contained", "%", 22,
            static () => results.Value.Where(static one => !one.IsLate).Max(static one => one.Again)),
        new("economy", "the same, at levels far above the auction's own", "%", 35,
            static () => results.Value.Where(static one => one.IsLate).Max(static one => one.Again)),
        new("economy", "items of an auction's own categories: missing to 1.3 × the usual", "", 0,
            static () => results.Value.Max(static one => Math.Max(0, 1.3 - one.Own / one.Usual))),
    ];

    static Result Play(AuctionAtLevel step)
    {
        var usualAuction = GameJson.Read<SettingsAuctionData>(GameJson.Write(step.Auction))!;
        foreach (var pool in usualAuction.defaultPoolSpawn.SelectMany(static spawn => spawn.pools))
            pool.poolConfigId = pool.poolConfigId.Replace($"{usualAuction.id}_", "finds_");
        var ownCategories = BenchmarkSettings.Settings.Get<DatabaseAuctionPoolsScriptable>().pools
            .Where(pool => pool.id.StartsWith($"{usualAuction.id}_", StringComparison.Ordinal))
            .SelectMany(static pool => pool.items).Select(static item => CategoryOf(item.itemConfigId)).ToHashSet();
        var lots = Draw(step.Auction, step.Level);
        return new(step,
            lots.Sum(static lot => lot.Length - lot.Distinct().Count()),
            100.0 * lots.Zip(lots.Skip(1)).Sum(static pair => pair.Second.Count(pair.First.Contains)) / lots.Skip(1).Sum(static lot => lot.Length),
            lots.Chunk(Together).Average(static tenLots => tenLots.SelectMany(static lot => lot).Distinct().Count()),
            GetOwnPercent(lots), GetOwnPercent(Draw(usualAuction, step.Level)));

        double GetOwnPercent(string[][] createdLots) =>
            100.0 * createdLots.Sum(lot => lot.Count(id => ownCategories.Contains(CategoryOf(id)))) / createdLots.Sum(static lot => lot.Length);
    }

    static string CategoryOf(string itemConfigId) => BenchmarkSettings.Settings.Get<DatabaseItemsScriptable>().GetItemById(itemConfigId)!.Data.category;

    /// <summary>Creates many auctions one after another for the same player, and returns the item ids of each.</summary>
    static string[][] Draw(SettingsAuctionData auction, int level)
    {
        var (lotFactory, random, recentItems) = (new AuctionLotFactory(BenchmarkSettings.Settings), new Random(17), new RecentItemsRecord());
        return [.. Enumerable.Range(0, Lots).Select(_ =>
        {
            var lot = lotFactory.Create(auction, level, random, DateTime.UnixEpoch, recentItems.kinds);
            recentItems.Add(lot);
            return lot.units.SelectMany(static unit => unit.items).Select(static item => item.itemConfigId).ToArray();
        })];
    }
}

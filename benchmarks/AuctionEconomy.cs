namespace Bench;

/// <summary>Calculates what auctions bring, using lots that the server's own code creates.</summary>
static class AuctionEconomy
{
    const int Lots = 1000;

    /// <summary>From this level on, lots are so expensive that few of them make a loss, and half of them contain a legendary item.</summary>
    const int LateLevel = 42;

    /// <summary>Highest bids of players who bid without looking, as multiples of the opening price. The last one always wins the unit.</summary>
    static readonly double[] blindBidLimits = [1.5, 2, 2.5, 3, 3.5, 4, 5, 6, 8, 10, double.PositiveInfinity];

    sealed record Result(AuctionAtLevel Step, double Worth, double Won, double Lost, double Earned, double Blind, double Legends)
    {
        public bool IsLate => Step.Level >= LateLevel;
    }

    static readonly Lazy<Result[]> results = new(PlayAll);

    /// <summary>Coins that a sensible bidder gains in each auction on average.</summary>
    public static IEnumerable<(AuctionAtLevel Step, double Gain)> Gains => results.Value.Select(static one => (one.Step, one.Earned / 100 * one.Step.Money));

    static IEnumerable<Result> Coast => results.Value.Where(static one => one.Step.Auction.IsOnRoad);

    public static IEnumerable<Figure> All =>
    [
        new("economy", "a lot's worth strays from twice the suggested money by", "%", 10,
            static () => results.Value.Max(static one => Math.Abs(one.Worth - 2) * 50)),
        new("economy", "units won by a sensible bidder, off 50 to 60 %", "%", 0,
            static () => Coast.Max(static one => FigureTable.GetDistanceFromRange(one.Won, 50, 60))),
        new("economy", "his losses, off 5 to 15 % of those (from level 42 on 4 %)", "%", 0,
            static () => Coast.Max(static one => FigureTable.GetDistanceFromRange(one.Lost, one.IsLate ? 4 : 5, 15))),
        new("economy", "his gain in an auction, off 20 to 30 % of the suggested money", "%", 0,
            static () => Coast.Max(static one => FigureTable.GetDistanceFromRange(one.Earned, 20, 30))),
        new("economy", "the most that the first call alone brings, in shares of that", "%", 33,
            static () => Coast.Max(static one => 100 * one.Blind / one.Earned)),
        new("economy", "lots with something legendary", "%", 33.4, static () => results.Value.Where(static one => !one.IsLate).Max(static one => one.Legends)),
        new("economy", "the same from level 42 on", "%", 50, static () => results.Value.Where(static one => one.IsLate).Max(static one => one.Legends)),
    ];

    /// <summary>Returns what a sensible player of this level earns in an auction of the coast, and with the energy of a whole day.</summary>
    public static (double InAuction, double InDay) GetEarnings(Settings settings, int level) =>
        (AuctionProfitEstimator.GetProfit(settings.Get<DatabaseAuctionsScriptable>(), level),
            GetEarningsPerEnergy(settings, level) * 86400 / settings.Economy.secondsToWinEnergy);

    /// <summary>Returns what a sensible player of this level earns for one point of energy on the coast.</summary>
    public static double GetEarningsPerEnergy(Settings settings, int level) =>
        AuctionProfitEstimator.GetProfit(settings.Get<DatabaseAuctionsScriptable>(), level) / AuctionAtLevel.GetMainRoadStep(settings, level).Energy;

    static Result[] PlayAll()
    {
        var settings = new Settings(Path.Combine(AppContext.BaseDirectory, "content"));
        settings.Load();
        var steps = settings.Get<DatabaseAuctionsScriptable>().auctions
            .Where(static auction => auction.gameplayType == GameplayType.CLASSIC).SelectMany(AuctionAtLevel.GetSteps);
        Result[] results = [.. steps.AsParallel().AsOrdered().Select(step => Play(settings, step))];
        Console.WriteLine($"{"auction",-28} {"level",5} {"money",6} {"worth",6} {"won",6} {"lost",6} {"earned",7} {"blind",7} {"legend",7}");
        foreach (var one in results)
            Console.WriteLine($"{one.Step.Auction.id,-28} {one.Step.Level,5} {one.Step.Money,6} {one.Worth,6:0.00} {one.Won,5:0}% {one.Lost,5:0}% {one.Earned,6:0}% {one.Blind,6:0}% {one.Legends,6:0}%");
        return results;
    }

    static Result Play(Settings settings, AuctionAtLevel step)
    {
        var (lots, bidder, chance, kinds) = (new AuctionLotFactory(settings),
            new SimulatedBidder(settings), new Random(11), settings.Get<DatabaseItemsScriptable>());
        var drawn = Enumerable.Range(0, Lots).Select(_ => lots.Create(step.Auction, step.Level, chance, DateTime.UnixEpoch)).ToArray();
        var average = drawn.SelectMany(static lot => lot.units).SelectMany(static unit => unit.items).Average(static item => item.price);
        var (units, won, lost, earned) = (0, 0, 0, 0.0);
        foreach (var lot in drawn)
        {
            var prices = bidder.Bid(lot, average, int.MaxValue, chance);
            earned += GetGain(lot, prices);
            for (var index = 0; index < prices.Length; index++)
            {
                units++;
                won += prices[index] > 0 ? 1 : 0;
                lost += prices[index] > GetWorth(lot.units[index]) ? 1 : 0;
            }
        }
        var blind = blindBidLimits.Max(
            calls => drawn.Sum(lot => GetGain(lot, bidder.Bid(lot, average, int.MaxValue, chance, unit => calls * unit.initialValue))));
        return new(step, drawn.Average(static lot => lot.units.Sum(GetWorth)) / step.Money,
            100.0 * won / units, 100.0 * lost / won, 100 * earned / Lots / step.Money, 100 * blind / Lots / step.Money,
            100.0 * drawn.Count(
                lot => lot.units.Any(unit => unit.items.Exists(item => kinds.GetItemById(item.itemConfigId)!.Data.rarity == Rarity.LEGENDARY))) / Lots);
    }

    static double GetWorth(AuctionUnitData unit) => unit.items.Sum(static item => item.price);

    public static double GetGain(AuctionUnitsData lot, int[] prices) =>
        lot.units.Zip(prices).Sum(static one => one.Second > 0 ? GetWorth(one.First) - one.Second : 0);
}

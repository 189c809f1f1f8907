namespace Bench;

/// <summary>Calculates how much players earn in auctions. The server's own code creates the storage units.</summary>
static class AuctionEconomy
{
    const int LotCount = 1000;

    /// <summary>From this level on, the storage units are so expensive that few of them make a loss, and half of the auctions contain a legendary
    /// item.</summary>
    const int LateLevel = 42;

    /// <summary>The highest bids of players who bid without inspecting the items, as multiples of the opening price. The last bid always wins the
    /// unit.</summary>
    static readonly double[] blindBidLimits = [1.5, 2, 2.5, 3, 3.5, 4, 5, 6, 8, 10, double.PositiveInfinity];

    static readonly Lazy<AuctionResult[]> results = new(SimulateAllAuctions);

    /// <summary>The average profit of a sensible bidder in each auction, in coins.</summary>
    public static IEnumerable<(AuctionAtLevel Step, double Gain)> AverageProfits =>
        results.Value.Select(static one => (one.Auction, one.ProfitPercent / 100 * one.Auction.SuggestedMoney));

    static IEnumerable<AuctionResult> CoastResults => results.Value.Where(static one => one.Auction.Auction.IsOnCoastRoad);

    public static IEnumerable<Figure> All =>
    [
        new("economy", "value of an auction's items: distance from 1 or 2 × suggested money", "%", 10,
            static () => results.Value.Max(static one => Math.Abs(one.ValueFactor / one.Auction.ExpectedValueFactor - 1) * 100)),
        new("economy", "units that a sensible bidder wins: distance from 50 to 60 %", "%", 0,
            static () => CoastResults.Max(static one => FigureRunner.GetDistanceFromRange(one.WonPercent, 50, 60))),
        new("economy", "won units that make a loss: distance from 5 (late 4) to 15 %", "%", 0,
            static () => CoastResults.Max(static one => FigureRunner.GetDistanceFromRange(one.LossPercent, one.IsLate ? 4 : 5, 15))),
        new("economy", "profit of an auction: distance from 20 to 30 % of suggested money", "%", 0,
            static () => CoastResults.Max(static one => FigureRunner.GetDistanceFromRange(one.ProfitPercent, 20, 30))),
        new("economy", "profit without inspecting items, in % of a sensible bidder's", "%", 33,
            static () => CoastResults.Max(static one => 100 * one.BlindProfitPercent / one.ProfitPercent)),
        new("economy", "auctions with a legendary item", "%", 33.4,
            static () => results.Value.Where(static one => !one.IsLate).Max(static one => one.LegendaryPercent)),
        new("economy", "auctions with a legendary item from level 42 on", "%", 50,
            static () => results.Value.Where(static one => one.IsLate).Max(static one => one.LegendaryPercent)),
    ];

    /// <summary>Returns the coins that a sensible player of this level earns in one auction on the coast, and with the energy of a whole day.</summary>
    public static (double InAuction, double InDay) GetEarnings(Settings settings, int level) =>
        (AuctionProfitEstimator.EstimateCoinProfitPerAuction(settings.Get<DatabaseAuctionsScriptable>(), level),
            GetEarningsPerEnergy(settings, level) * 86400 / settings.Economy.secondsToWinEnergy);

    /// <summary>Returns the coins that a sensible player of this level earns on the coast for each point of energy.</summary>
    public static double GetEarningsPerEnergy(Settings settings, int level) =>
        AuctionProfitEstimator.EstimateCoinProfitPerAuction(settings.Get<DatabaseAuctionsScriptable>(), level)
        / AuctionAtLevel.GetMostExpensiveOnRoad(settings, level).EntryEnergy;

    static AuctionResult[] SimulateAllAuctions()
    {
        var settings = new Settings(Path.Combine(AppContext.BaseDirectory, "content"));
        settings.LoadAll();
        var steps = settings.Get<DatabaseAuctionsScriptable>().auctions
            .Where(static auction => auction.gameplayType == GameplayType.CLASSIC).SelectMany(AuctionAtLevel.GetPriceLevels);
        AuctionResult[] results = [.. steps.AsParallel().AsOrdered().Select(step => SimulateAuction(settings, step))];
        Console.WriteLine($"{"auction",-28} {"level",5} {"money",6} {"worth",6} {"won",6} {"lost",6} {"earned",7} {"blind",7} {"legend",7}");
        foreach (var one in results)
            Console.WriteLine($"{one.Auction.Auction.id,-28} {one.Auction.Level,5} {one.Auction.SuggestedMoney,6} {one.ValueFactor,6:0.00} {one.WonPercent,5:0}% {one.LossPercent,5:0}% {one.ProfitPercent,6:0}% {one.BlindProfitPercent,6:0}% {one.LegendaryPercent,6:0}%");
        return results;
    }

    static AuctionResult SimulateAuction(Settings settings, AuctionAtLevel step)
    {
        var lotFactory = new AuctionLotFactory(settings);
        var bidder = new SimulatedBidder(settings);
        var random = new Random(11);
        var itemDatabase = settings.Get<DatabaseItemsScriptable>();
        var createdLots = Enumerable.Range(0, LotCount).Select(_ => lotFactory.CreateLot(step.Auction, step.Level, random, DateTime.UnixEpoch)).ToArray();
        var average = createdLots.SelectMany(static lot => lot.units).SelectMany(static unit => unit.items).Average(static item => item.price);
        var units = 0;
        var won = 0;
        var lost = 0;
        var earned = 0.0;
        foreach (var lot in createdLots)
        {
            var prices = bidder.BidOnUnits(lot, average, int.MaxValue, random);
            earned += GetProfit(lot, prices);
            for (var index = 0; index < prices.Length; index++)
            {
                units++;
                won += prices[index] > 0 ? 1 : 0;
                lost += prices[index] > GetUnitValue(lot.units[index]) ? 1 : 0;
            }
        }

        var blindProfit = blindBidLimits.Max(
            calls => createdLots.Sum(lot => GetProfit(lot, bidder.BidOnUnits(lot, average, int.MaxValue, random, unit => calls * unit.initialValue))));
        return new(step, createdLots.Average(static lot => lot.units.Sum(GetUnitValue)) / step.SuggestedMoney,
            100.0 * won / units, 100.0 * lost / won, 100 * earned / LotCount / step.SuggestedMoney, 100 * blindProfit / LotCount / step.SuggestedMoney,
            100.0 * createdLots.Count(
                lot => lot.units.Any(
                    unit => unit.items.Exists(item => itemDatabase.GetItemById(item.itemConfigId)!.Data.rarity == Rarity.LEGENDARY))) / LotCount);
    }

    static double GetUnitValue(AuctionUnitData unit) => unit.items.Sum(static item => item.price);

    public static double GetProfit(AuctionUnitsData lot, int[] paidPrices) =>
        lot.units.Zip(paidPrices).Sum(static one => one.Second > 0 ? GetUnitValue(one.First) - one.Second : 0);

    sealed record AuctionResult(AuctionAtLevel Auction, double ValueFactor, double WonPercent,
        double LossPercent, double ProfitPercent, double BlindProfitPercent, double LegendaryPercent)
    {
        public bool IsLate => Auction.Level >= LateLevel;
    }
}

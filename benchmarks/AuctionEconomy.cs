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
    public static IEnumerable<(AuctionAtLevel Auction, double Profit)> AverageProfits =>
        results.Value.Select(static one => (one.Auction, one.ProfitPercent / 100 * one.Auction.SuggestedMoney));

    static IEnumerable<AuctionResult> CoastResults => results.Value.Where(static one => one.Auction.Settings.IsOnMainTrail);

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
    public static (double InAuction, double InDay) GetEarnings(Settings settings, int level)
    {
        const int secondsPerDay = 86400;
        var earningsInDay = GetEarningsPerEnergy(settings, level) * secondsPerDay / settings.Economy.secondsToWinEnergy;
        return (settings.GetAuctionProfit(level), earningsInDay);
    }

    /// <summary>Returns the coins that a sensible player of this level earns on the coast for each point of energy.</summary>
    public static double GetEarningsPerEnergy(Settings settings, int level) =>
        settings.GetAuctionProfit(level) / AuctionAtLevel.GetMostExpensiveOnRoad(settings, level).EntryEnergy;

    static AuctionResult[] SimulateAllAuctions()
    {
        var settings = BenchmarkSettings.ReadSettings();
        var classicAuctions = settings.Get<DatabaseAuctionsScriptable>().auctions.Where(static auction => auction.gameplayType == GameplayType.CLASSIC);
        var auctionsAtLevels = classicAuctions.SelectMany(AuctionAtLevel.GetPriceLevels);
        AuctionResult[] results = [.. auctionsAtLevels.AsParallel().AsOrdered().Select(auction => SimulateAuction(settings, auction))];
        PrintResults(results);
        return results;
    }

    static void PrintResults(AuctionResult[] results)
    {
        Console.WriteLine($"{"auction",-28} {"level",5} {"money",6} {"worth",6} {"won",6} {"lost",6} {"earned",7} {"blind",7} {"legend",7}");
        foreach (var result in results)
        {
            var auction = result.Auction;
            Console.WriteLine($"{auction.Settings.id,-28} {auction.Level,5} {auction.SuggestedMoney,6} {result.ValueFactor,6:0.00}"
                + $" {result.WonPercent,5:0}% {result.LossPercent,5:0}% {result.ProfitPercent,6:0}% {result.BlindProfitPercent,6:0}%"
                + $" {result.LegendaryPercent,6:0}%");
        }
    }

    /// <summary>Plays an auction many times, both as a player who inspects the items and as one who bids blindly.</summary>
    static AuctionResult SimulateAuction(Settings settings, AuctionAtLevel auction)
    {
        var random = new Random(11);
        var lots = new AuctionLotFactory(settings).CreateLots(LotCount, auction.Settings, auction.Level, random);
        var bidder = new SimulatedBidder(settings);
        var averageItemPrice = lots.AverageItemPrice;

        var (wonPercent, lossPercent, profit) = BidSensibly(lots, bidder, averageItemPrice, random);
        var blindProfit = blindBidLimits.Max(limitFactor => BidBlindly(lots, bidder, averageItemPrice, random, limitFactor));

        var money = auction.SuggestedMoney;
        var averageLotValue = lots.Average(static lot => lot.units.Sum(static unit => (double)unit.TotalValue));
        return new(auction,
            ValueFactor: averageLotValue / money,
            WonPercent: wonPercent,
            LossPercent: lossPercent,
            ProfitPercent: 100 * profit / LotCount / money,
            BlindProfitPercent: 100 * blindProfit / LotCount / money,
            LegendaryPercent: GetLegendaryPercent(lots, settings));
    }

    /// <summary>Lets a sensible player bid in all auctions. Returns the percentage of units that the player wins, how many of those make a loss, and the
    /// profit in coins.</summary>
    static (double WonPercent, double LossPercent, double Profit) BidSensibly(
        AuctionUnitsData[] lots, SimulatedBidder bidder, double averageItemPrice, Random random)
    {
        var unitCount = 0;
        var wonCount = 0;
        var lossCount = 0;
        var profit = 0.0;
        foreach (var lot in lots)
        {
            var prices = bidder.BidOnUnits(lot, averageItemPrice, random);
            profit += GetProfit(lot, prices);
            unitCount += lot.units.Count;
            wonCount += prices.Count(static price => price > 0);
            lossCount += lot.units.Zip(prices).Count(static one => one.Second > one.First.TotalValue);
        }

        return (100.0 * wonCount / unitCount, 100.0 * lossCount / wonCount, profit);
    }

    /// <summary>Lets a player bid who doesn't inspect the items. Returns the profit in coins.</summary>
    /// <param name="limitFactor">The player's highest bid, as a multiple of the opening price.</param>
    static double BidBlindly(AuctionUnitsData[] lots, SimulatedBidder bidder, double averageItemPrice, Random random, double limitFactor) =>
        lots.Sum(lot => GetProfit(lot,
            bidder.BidOnUnits(lot, averageItemPrice, random, getLimit: unit => limitFactor * unit.initialValue)));

    static double GetLegendaryPercent(AuctionUnitsData[] lots, Settings settings)
    {
        var itemDatabase = settings.Get<DatabaseItemsScriptable>();
        var legendaryLots = lots.Count(lot => lot.Items.Any(item => itemDatabase.GetItemById(item.itemConfigId)!.Data.rarity == Rarity.LEGENDARY));
        return 100.0 * legendaryLots / LotCount;
    }

    /// <summary>Returns the value of all units that the player has bought, minus their prices. A price of 0 means that a rival has won the unit.</summary>
    public static double GetProfit(AuctionUnitsData lot, int[] paidPrices) =>
        lot.units.Zip(paidPrices).Sum(static one => one.Second > 0 ? (double)one.First.TotalValue - one.Second : 0);

    /// <param name="ValueFactor">The average value of all items in the auction, as a multiple of the suggested money.</param>
    /// <param name="WonPercent">The percentage of storage units that the player wins.</param>
    /// <param name="LossPercent">The percentage of the won units that are worth less than the player paid.</param>
    /// <param name="ProfitPercent">The average profit from an auction, in percent of the suggested money.</param>
    /// <param name="BlindProfitPercent">The same profit, for a player who doesn't inspect the items.</param>
    /// <param name="LegendaryPercent">The percentage of auctions with a legendary item.</param>
    sealed record AuctionResult(AuctionAtLevel Auction, double ValueFactor, double WonPercent,
        double LossPercent, double ProfitPercent, double BlindProfitPercent, double LegendaryPercent)
    {
        public bool IsLate => Auction.Level >= LateLevel;
    }
}

namespace Bench;

/// <summary>Compares the special auction types with the classic auctions on the coast: how much players earn for each point of energy, and whether careful play
/// pays off.</summary>
static class AuctionTypeEconomy
{
    static readonly Lazy<AuctionTypeResult[]> results = new(SimulateAllAuctions);

    public static IEnumerable<(AuctionAtLevel Auction, double Profit)> AverageProfits => results.Value.Select(static one => (one.Auction, one.AverageProfit));

    static IEnumerable<AuctionTypeResult> GetResultsOfTypes(params GameplayType[] types) =>
        results.Value.Where(one => types.Contains(one.Auction.Settings.gameplayType));

    public static IEnumerable<Figure> All =>
    [
        new("economy", "special auctions' profit per energy: distance from 80 to 160 % of coast", "%", 0,
            static () => results.Value.Max(static one => FigureRunner.GetDistanceFromRange(100 * one.ProfitPerEnergyFactor, 80, 160))),
        new("economy", "profit of a careless player there, in % of a sensible one's", "%", 50,
            static () => GetResultsOfTypes(GameplayType.GUESS_THE_PRICE, GameplayType.DUTCH, GameplayType.BID_OR_PASS)
                .Max(static one => 100 * one.CarelessProfitFraction)),
        new("economy", "Bid or Pass offers above the unit's value: distance from 40 to 50 %", "%", 0,
            static () => GetResultsOfTypes(GameplayType.BID_OR_PASS).Max(static one => FigureRunner.GetDistanceFromRange(one.OverpricedPercent, 40, 50))),
        new("economy", "Dutch auction: time until a rival buys, distance from 15 to 25 s", "s", 0,
            static () => GetResultsOfTypes(GameplayType.DUTCH).Max(static one => FigureRunner.GetDistanceFromRange(one.SecondsUntilRivalBuys, 15, 25))),
    ];

    static AuctionTypeResult[] SimulateAllAuctions()
    {
        var settings = BenchmarkSettings.ReadSettings();
        using var world = new World(seed: 11);
        PrintHeadings();

        var specialAuctions = settings.Get<DatabaseAuctionsScriptable>().auctions
            .Where(static auction => auction.gameplayType is not (GameplayType.CLASSIC or GameplayType.SPECIAL));
        return [.. specialAuctions.SelectMany(AuctionAtLevel.GetPriceLevels).Select(auction => SimulateAuction(settings, auction, world.Random))];
    }

    /// <summary>Plays an auction many times, and compares the profit with that of the classic auctions on the coast.</summary>
    static AuctionTypeResult SimulateAuction(Settings settings, AuctionAtLevel auction, Random random)
    {
        var simulation = new SpecialAuctionSimulation(settings, auction, random);
        simulation.PlayAllAuctions();

        // the player soon reaches the next level, so the profit is compared with the coast's auctions of that level
        var coastProfitPerEnergy = AuctionEconomy.GetEarningsPerEnergy(settings, auction.Level + 1);
        var profitPerEnergy = simulation.AverageProfit / auction.EntryEnergy;
        PrintRow(auction, simulation, profitPerEnergy, coastProfitPerEnergy);
        return new(auction, simulation.AverageProfit, profitPerEnergy / coastProfitPerEnergy, simulation.CarelessProfitFraction,
            simulation.OverpricedPercent, simulation.SecondsUntilRivalBuys);
    }

    static void PrintHeadings() =>
        Console.WriteLine($"{"auction",-28} {"level",5} {"worth",6} {"earned",7} {"a point",7} {"coast",6} {"careless",8} {"dear",5} {"falls",6}");

    static void PrintRow(AuctionAtLevel auction, SpecialAuctionSimulation simulation, double profitPerEnergy, double coastProfitPerEnergy) =>
        Console.WriteLine($"{auction.Settings.id,-28} {auction.Level,5} {simulation.AverageLotValue,6:0} {simulation.AverageProfit,7:0}"
            + $" {profitPerEnergy,7:0} {coastProfitPerEnergy,6:0} {simulation.CarelessProfitFraction,7:0%} {simulation.OverpricedPercent,4:0}%"
            + $" {simulation.SecondsUntilRivalBuys,5:0}s");

    /// <param name="ProfitPerEnergyFactor">The coins that the player earns for each point of energy, as a factor of the coast's at this level.</param>
    /// <param name="CarelessProfitFraction">What a player earns who accepts every first
    /// price and guesses blindly, as a fraction of a sensible player's earnings.</param>
    /// <param name="OverpricedPercent">The percentage of storage units that are offered above their value.</param>
    /// <param name="SecondsUntilRivalBuys">How many seconds it takes on average until a falling price reaches the highest rival limit.</param>
    sealed record AuctionTypeResult(AuctionAtLevel Auction, double AverageProfit, double ProfitPerEnergyFactor,
        double CarelessProfitFraction, double OverpricedPercent, double SecondsUntilRivalBuys);
}

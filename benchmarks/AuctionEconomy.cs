namespace Bench;

/// <summary>What auctions bring, over the server's own lots.</summary>
static class AuctionEconomy
{
    const int Lots = 1000;

    sealed record Result(string Auction, int Level, double Worth, double Won, double Lost, double Earned, double Blind, double Legends);

    static readonly Lazy<Result[]> results = new(PlayAll);

    static IEnumerable<Result> Coast => results.Value.Where(static one => one.Auction.StartsWith("coast_", StringComparison.Ordinal));

    public static IEnumerable<Figure> All =>
    [
        new("economy", "a lot's worth strays from twice the suggested money by", "%", 10, static () => results.Value.Max(static one => Math.Abs(one.Worth - 2) * 50)),
        new("economy", "units won by a sensible bidder, off 50 to 60 %", "%", 0, static () => Coast.Max(static one => Table.Off(one.Won, 50, 60))),
        new("economy", "his losses, off 5 to 15 % of those", "%", 0, static () => Coast.Max(static one => Table.Off(one.Lost, 5, 15))),
        new("economy", "his gain in an auction, off 20 to 30 % of the suggested money", "%", 0, static () => Coast.Max(static one => Table.Off(one.Earned, 20, 30))),
        new("economy", "what somebody earns who doesn't look, in shares of that", "%", 33, static () => Coast.Max(static one => 100 * one.Blind / one.Earned)),
        new("economy", "lots with something legendary in the last auctions", "%", 33.4, static () => results.Value.Max(static one => one.Legends)),
    ];

    /// <summary>What a sensible player of this level earns in a coast auction, and with a day's energy.</summary>
    public static (double InAuction, double InDay) GetEarnings(Settings settings, int level)
    {
        var best = Coast.Last(one => one.Level <= level);
        var auction = settings.Get<DatabaseAuctionsScriptable>().GetAuctionById(best.Auction)!;
        var earned = best.Earned / 100 * auction.suggestPrice;
        return (earned, earned * 86400 / settings.Get<SettingsEconomyConfigScriptable>().Data.secondsToWinEnergy / auction.entrances[0].cost[0].price);
    }

    /// <summary>What a point of energy earns in the coast auction nearest to this level.</summary>
    public static double GetPerEnergy(Settings settings, int level)
    {
        var near = Coast.MinBy(one => Math.Abs(one.Level - level))!;
        var auction = settings.Get<DatabaseAuctionsScriptable>().GetAuctionById(near.Auction)!;
        return near.Earned / 100 * auction.suggestPrice / auction.entrances[0].cost[0].price;
    }

    static Result[] PlayAll()
    {
        var settings = new Settings(Path.Combine(AppContext.BaseDirectory, "content"));
        settings.Prepare();
        var (lots, bidder) = (new Lots(settings), new SensibleBidder(settings));
        var kinds = settings.Get<DatabaseItemsScriptable>();
        Console.WriteLine($"{"auction",-28} {"level",5} {"money",6} {"worth",6} {"won",6} {"lost",6} {"earned",7} {"blind",7} {"legend",7}");
        return [.. settings.Get<DatabaseAuctionsScriptable>().auctions.Where(static auction => auction.gameplayType == GameplayType.CLASSIC).Select(auction =>
        {
            var (chance, level) = (new Random(11), Math.Max(1, auction.GetLevel()));
            var drawn = Enumerable.Range(0, Lots).Select(_ => lots.Draw(auction, level, chance, DateTime.UnixEpoch)).ToArray();
            var average = drawn.SelectMany(static lot => lot.units).SelectMany(static unit => unit.items).Average(static item => item.price);
            var (units, won, lost, earned, blind) = (0, 0, 0, 0.0, 0.0);
            foreach (var lot in drawn)
            {
                var (prices, blindPrices) = (bidder.Bid(lot, average, int.MaxValue, chance), bidder.Bid(lot, average, int.MaxValue, chance, isBlind: true));
                for (var index = 0; index < prices.Length; index++)
                {
                    var worth = lot.units[index].items.Sum(static item => item.price);
                    units++;
                    won += prices[index] > 0 ? 1 : 0;
                    lost += prices[index] > worth ? 1 : 0;
                    earned += prices[index] > 0 ? worth - prices[index] : 0;
                    blind += blindPrices[index] > 0 ? worth - blindPrices[index] : 0;
                }
            }
            var result = new Result(auction.id, level,
                drawn.Average(static lot => lot.units.Sum(static unit => (double)unit.items.Sum(static item => item.price))) / auction.suggestPrice,
                100.0 * won / units, 100.0 * lost / won, 100 * earned / Lots / auction.suggestPrice, 100 * blind / Lots / auction.suggestPrice,
                100.0 * drawn.Count(lot => lot.units.Any(unit => unit.items.Exists(item => kinds.GetItemById(item.itemConfigId)!.Data.rarity == Rarity.LEGENDARY))) / Lots);
            Console.WriteLine($"{result.Auction,-28} {level,5} {auction.suggestPrice,6} {result.Worth,6:0.00} {result.Won,5:0}% {result.Lost,5:0}% {result.Earned,6:0}% {result.Blind,6:0}% {result.Legends,6:0}%");
            return result;
        })];
    }
}

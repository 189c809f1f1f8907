namespace Bench;

/// <summary>Calculates whether the power-ups that are sold in auctions are worth their gems.</summary>
static class PowerUpEconomy
{
    const int Lots = 2000;

    /// <summary>
    /// The share of the calculator's estimate up to which a player bids. It is higher than without the calculator, because the estimate is more accurate.
    /// </summary>
    const double BidShare = 0.95;

    static readonly int[] levels = [2, 5, 9, 15, 21, 27, 33, 39, 47, 57];

    public static IEnumerable<Figure> All =>
    [
        new("economy", "a kick's price, in shares of what it gains where it is first sold", "%", 100, PriceOfKick),
        new("economy", "what a gem brings that buys a calculator, off 4 to 15 % of an auction", "%", 0,
            static () => levels.Max(static level => FigureTable.GetDistanceFromRange(100 * GetGainOfCalculator(level), 4, 15))),
        new("economy", "the same for a peek into the rivals' pockets", "%", 0, static () => Settings.Get<DatabaseAuctionsScriptable>().auctions
            .Where(static auction => auction.gameplayType == GameplayType.DUTCH).SelectMany(AuctionAtLevel.GetSteps)
            .Max(static step => FigureTable.GetDistanceFromRange(100 * GetGainOfPeek(step), 4, 15))),
        new("economy", "the dearest help in a quiz, in average finds there", "", 1, PriceOfQuizHelp),
    ];

    static Settings Settings => BenchmarkSettings.Settings;

    /// <summary>
    /// Returns the price of a kick as a percentage of its gain: the richest rival of each unit is removed, and a sensible bidder plays with and without that.
    /// </summary>
    static double PriceOfKick()
    {
        var help = Settings.Get<SettingsPowerUpScriptable>().Data.kick;
        var auction = Settings.Get<DatabaseAuctionsScriptable>().auctions
            .First(auction => auction.gameplayType == GameplayType.CLASSIC && auction.GetLevel() >= help.unlockLevel);
        var (lots, bidder, units) = (new AuctionLotFactory(Settings), new SimulatedBidder(Settings), 0);
        var average = auction.suggestPrice * 2.0 / auction.unitAmount / 5;
        var gained = 0.0;
        for (var round = 0; round < Lots; round++)
        {
            var lot = lots.Create(auction, auction.GetLevel(), new Random(round), DateTime.UnixEpoch);
            var before = Earn(lot, round);
            lot.units.ForEach(static unit => unit.bids.Remove(unit.bids.MaxBy(static bid => bid.Value).Key));
            gained += Earn(lot, round) - before;
            units += lot.units.Count;
        }
        return 100 * GetGems("kick") * Settings.Economy.GetScPerHc(auction.GetLevel()) / (gained / units);

        double Earn(AuctionUnitsData lot, int seed)
        {
            var prices = bidder.Bid(lot, average, int.MaxValue, new Random(seed));
            return lot.units.Select((unit, index) => prices[index] > 0 ? unit.items.Sum(static item => item.price) - prices[index] : 0).Sum();
        }
    }

    /// <summary>Returns the price of one power-up in gems.</summary>
    static double GetGems(string help)
    {
        var product = Settings.Get<SettingsPowerUpOffersScriptable>().Data.GetOfferForPowerUp(help)!.gameProductId;
        var offer = Settings.Get<SettingsIAPStoreScriptable>().Data.storeData.GetProductByID(product)!;
        return (double)offer.pricing.cost / offer.rewards[0].value;
    }

    /// <summary>Returns what a sensible bidder gains per gem by using the calculator's estimate.</summary>
    static double GetGainOfCalculator(int level)
    {
        var (step, random) = (AuctionAtLevel.GetMainRoadStep(Settings, level), new Random(7));
        var (lots, bidder, variation) = (new AuctionLotFactory(Settings), new SimulatedBidder(Settings),
            Settings.Get<SettingsPowerUpScriptable>().Data.calculator.estimationVariation);
        var average = step.Money * 2.0 / step.Auction.unitAmount / 5;
        var (gained, units) = (0.0, 0);
        for (var round = 0; round < Lots; round++)
        {
            var lot = lots.Create(step.Auction, level, random, DateTime.UnixEpoch);
            gained += AuctionEconomy.GetGain(lot, bidder.Bid(lot, average, int.MaxValue, random,
                unit => BidShare * GetMiddle(unit.items.Sum(static item => item.price), variation, random)))
                - AuctionEconomy.GetGain(lot, bidder.Bid(lot, average, int.MaxValue, random));
            units += lot.units.Count;
        }
        return GetPerGem("calculator", gained / units, level);
    }

    /// <summary>
    /// Returns what the wallet power-up gains per gem in an auction with falling prices. It shows the richest rival's limit; without it, only the opening price
    /// is known.
    /// </summary>
    static double GetGainOfPeek(AuctionAtLevel step)
    {
        var (lots, random) = (new AuctionLotFactory(Settings), new Random(3));
        var (rules, variation) = (Settings.Get<SettingsClassicAuctionGameplayScriptable>().Data,
            Settings.Get<SettingsPowerUpScriptable>().Data.wallet.estimationVariation);
        AuctionUnitData[] units = [.. Enumerable.Range(0, Lots).SelectMany(_ => lots.Create(step.Auction, step.Level, random, DateTime.UnixEpoch).units)];
        return GetPerGem("wallet", Strike(unit => GetMiddle(unit.bids.Values.Max(), variation, random)) - Strike(static unit => unit.initialValue), step.Level);

        double Strike(Func<AuctionUnitData, double> know)
        {
            var known = Array.ConvertAll(units, unit => know(unit));
            return Enumerable.Range(30, 100).Max(share => units.Zip(known).Average(one =>
            {
                var price = rules.GetLowestFallingPrice(one.First.initialValue, (int)(share * one.Second / 100));
                return price < rules.GetLowestFallingPrice(one.First.initialValue, one.First.bids.Values.Max()) ? 0
                    : one.First.items.Sum(static item => item.price) - price;
            }));
        }
    }

    /// <summary>Returns the gain for each gem, measured in average auctions.</summary>
    static double GetPerGem(string help, double gained, int level)
    {
        var perGem = gained / GetGems(help) / AuctionProfitEstimator.GetProfit(Settings.Get<DatabaseAuctionsScriptable>(), level);
        Console.WriteLine($"level {level,2}: a {help} gains {gained:0} coins, a gem {perGem:0.000} auctions");
        return perGem;
    }

    static double GetMiddle(int value, float variation, Random random)
    {
        var (least, most) = ItemValueCalculator.GetEstimationRange(value, variation, random);
        return (least + most) / 2.0;
    }

    static double PriceOfQuizHelp()
    {
        var helps = Settings.Get<SettingsPowerUpScriptable>().Data;
        var price = GameplayType.GUESS_THE_PRICE.PowerUpIds.Max(id => helps.GetConfigForPowerUp(id)!.costData.price);
        var (lots, random) = (new AuctionLotFactory(Settings), new Random(5));
        return Settings.Get<DatabaseAuctionsScriptable>().auctions.Where(static auction => auction.gameplayType == GameplayType.GUESS_THE_PRICE).Max(auction =>
            price * Settings.Economy.GetScPerHc(auction.GetLevel()) / Enumerable.Range(0, Lots)
                .SelectMany(_ => lots.Create(auction, auction.GetLevel(), random, DateTime.UnixEpoch).units).Average(static unit => unit.items[0].price));
    }
}

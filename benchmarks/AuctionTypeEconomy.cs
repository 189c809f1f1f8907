namespace Bench;

/// <summary>Compares the special auction types with the classic auctions on the coast: how much players earn for each point of energy, and whether careful play
/// pays off.</summary>
static class AuctionTypeEconomy
{
    const int LotCount = 1000;

    /// <summary>A sensible player bids up to this fraction of the estimated value.</summary>
    const double BidLimitFactor = 0.85;

    static readonly Lazy<AuctionTypeResult[]> results = new(SimulateAllAuctions);

    public static IEnumerable<(AuctionAtLevel Step, double Gain)> AverageProfits => results.Value.Select(static one => (one.Auction, one.AverageProfit));

    static IEnumerable<AuctionTypeResult> GetResultsOfTypes(params GameplayType[] types) =>
        results.Value.Where(one => types.Contains(one.Auction.Auction.gameplayType));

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
        var settings = new Settings(Path.Combine(AppContext.BaseDirectory, "content"));
        settings.LoadAll();
        using var world = new World(seed: 11);
        Console.WriteLine($"{"auction",-28} {"level",5} {"worth",6} {"earned",7} {"a point",7} {"coast",6} {"careless",8} {"dear",5} {"falls",6}");
        return [.. settings.Get<DatabaseAuctionsScriptable>().auctions
            .Where(static auction => auction.gameplayType is not (GameplayType.CLASSIC or GameplayType.SPECIAL))
            .SelectMany(AuctionAtLevel.GetPriceLevels).Select(step => SimulateAuction(settings, step, world.Random))];
    }

    static AuctionTypeResult SimulateAuction(Settings settings, AuctionAtLevel step, Random random)
    {
        var lotFactory = new AuctionLotFactory(settings);
        var auction = step.Auction;
        var level = step.Level;
        var rules = settings.Get<SettingsClassicAuctionGameplayScriptable>().Data;
        var totalValue = 0.0;
        var earned = 0.0;
        var carelessProfit = 0.0;
        var overpricedUnits = 0;
        var fallingSeconds = 0.0;
        var units = 0;
        for (var round = 0; round < LotCount; round++)
        {
            var lot = lotFactory.CreateLot(auction, level, random, DateTime.UnixEpoch);
            totalValue += lot.units.Sum(static unit => (double)unit.items.Sum(static item => item.price));
            if (auction.gameplayType == GameplayType.GUESS_THE_PRICE)
            {
                earned += PlayGuessThePrice(settings, auction, lot, random, isSensible: true);
                carelessProfit += PlayGuessThePrice(settings, auction, lot, random, isSensible: false);
                continue;
            }

            foreach (var unit in lot.units)
            {
                var value = unit.items.Sum(static item => item.price);
                var highest = unit.bids.Values.Max();
                var limit = BidLimitFactor * unit.items.Sum(item =>
                    item.price * Between(rules.inspectConfig.minEstimationVariation, rules.inspectConfig.maxEstimationVariation));
                units++;
                switch (auction.gameplayType)
                {
                    case GameplayType.BID_OR_PASS:
                        var offer = rules.GetPriceInBidOrPassAuction(unit.initialValue, highest);
                        overpricedUnits += offer > value ? 1 : 0;
                        earned += offer <= limit ? value - offer : 0;
                        carelessProfit += value - offer;
                        break;
                    case GameplayType.DUTCH:
                        var price = unit.initialValue;
                        var last = rules.GetLowestDutchAuctionPrice(unit.initialValue, highest);
                        for (var next = price; next > last; next = rules.GetNextDutchAuctionPrice(next))
                        {
                            fallingSeconds += settings.Get<SettingsDutchAuctionGameplayScriptable>().Data.secondsToChangeValue;
                            price = price > limit ? rules.GetNextDutchAuctionPrice(price) : price;
                        }
                        earned += price <= limit ? value - price : 0;
                        carelessProfit += value - unit.initialValue;
                        break;
                    default:
                        var bid = rules.GetLowestWinningBid(unit.initialValue, highest);
                        earned += bid <= limit ? value - bid : 0;
                        break;
                }
            }
        }

        // compares with the coast at the next level, because the player reaches that level within the same days
        var energy = step.EntryEnergy;
        var coastProfit = AuctionEconomy.GetEarningsPerEnergy(settings, level + 1);
        var result = new AuctionTypeResult(step, earned / LotCount, earned / LotCount / energy / coastProfit, carelessProfit / earned,
            100.0 * overpricedUnits / Math.Max(1, units), fallingSeconds / Math.Max(1, units));
        Console.WriteLine($"{auction.id,-28} {level,5} {totalValue / LotCount,6:0} {earned / LotCount,7:0} {earned / LotCount / energy,7:0} {coastProfit,6:0} {result.CarelessProfitFraction,7:0%} {result.OverpricedPercent,4:0}% {result.SecondsUntilRivalBuys,5:0}s");
        return result;

        double Between(double min, double max) => min + (max - min) * random.NextDouble();
    }

    /// <summary>Plays Guess the Price and returns the earnings. A sensible player chooses the price nearest to the estimate, and a careless one chooses at
    /// random.</summary>
    static double PlayGuessThePrice(Settings settings, SettingsAuctionData auction, AuctionUnitsData lot, Random random, bool isSensible)
    {
        var inspection = settings.Get<SettingsClassicAuctionGameplayScriptable>().Data.inspectConfig;
        var rules = auction.guessThePrice!;
        var quiz = new GuessThePriceData();
        var correctGuesses = 0;
        var earned = 0.0;
        foreach (var unit in lot.units)
        {
            quiz.currentItem = unit.items[0];
            quiz.GeneratePrices(rules.minPriceVariation, rules.maxPriceVariation);
            var estimate = quiz.currentItem.price
                * (inspection.minEstimationVariation + (inspection.maxEstimationVariation - inspection.minEstimationVariation) * random.NextDouble());
            var guess = isSensible ? quiz.priceChoices.MinBy(price => Math.Abs(price - estimate))
                : quiz.priceChoices[random.Next(GuessThePriceData.NUMBER_OF_CHOICES)];
            if (guess != quiz.currentItem.price)
                continue;
            correctGuesses++;
            earned += guess;
        }

        return correctGuesses < rules.reward!.correctGuessesRequired ? earned : earned + GetBonus();

        double GetBonus()
        {
            var pool = settings.Get<DatabaseAuctionPoolsScriptable>().GetPoolById(rules.reward.poolConfigId)!;
            var itemConfigId = random.PickWeighted(pool.items, static item => item.probability).itemConfigId;
            return settings.Get<DatabaseItemsScriptable>().GetItemById(itemConfigId)!.Data.price;
        }
    }

    /// <param name="ProfitPerEnergyFactor">The coins that the player earns for each point of energy, as a factor of the coast's at this level.</param>
    /// <param name="CarelessProfitFraction">What a player earns who accepts every first
    /// price and guesses blindly, as a fraction of a sensible player's earnings.</param>
    /// <param name="OverpricedPercent">The percentage of storage units that are offered above their value.</param>
    /// <param name="SecondsUntilRivalBuys">How many seconds it takes on average until a falling price reaches the highest rival limit.</param>
    sealed record AuctionTypeResult(AuctionAtLevel Auction, double AverageProfit, double ProfitPerEnergyFactor,
        double CarelessProfitFraction, double OverpricedPercent, double SecondsUntilRivalBuys);
}

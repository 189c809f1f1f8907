namespace Bench;

/// <summary>Calculates whether the power-ups that are sold in auctions are worth their price in gems.</summary>
static class PowerUpEconomy
{
    const int LotCount = 2000;

    /// <summary>A player bids up to this fraction of the calculator's estimate. It is higher than without the calculator, because the estimate is more
    /// accurate.</summary>
    const double BidLimitFactor = 0.95;

    static readonly int[] levels = [2, 5, 9, 15, 21, 27, 33, 39, 47, 57];

    public static IEnumerable<Figure> All =>
    [
        new("economy", "price of a kick, in % of the profit from it", "%", 100, GetKickPricePercent),
        new("economy", "calculator: profit per gem, distance from 4 to 15 % of an auction", "%", 0,
            static () => levels.Max(static level => FigureRunner.GetDistanceFromRange(100 * GetCalculatorProfitPerGem(level), 4, 15))),
        new("economy", "wallet: profit per gem, distance from 4 to 15 % of an auction", "%", 0, static () => Settings.Get<DatabaseAuctionsScriptable>().auctions
            .Where(static auction => auction.gameplayType == GameplayType.DUTCH).SelectMany(AuctionAtLevel.GetPriceLevels)
            .Max(static step => FigureRunner.GetDistanceFromRange(100 * GetWalletProfitPerGem(step), 4, 15))),
        new("economy", "highest price of a power-up in Guess the Price, in average items", "", 1, GetHighestQuizPowerUpPrice),
    ];

    static Settings Settings => BenchmarkSettings.Settings;

    /// <summary>
    /// Returns the price of kicking a rival out of the bidding, as a percentage of the profit from it. A sensible bidder plays the same auctions with and
    /// without the highest bidding rival.
    /// </summary>
    static double GetKickPricePercent()
    {
        var kick = Settings.Get<SettingsPowerUpScriptable>().Data.kick;
        var auction = Settings.Get<DatabaseAuctionsScriptable>().auctions
            .First(auction => auction.gameplayType == GameplayType.CLASSIC && auction.GetLevel() >= kick.unlockLevel);
        var lotFactory = new AuctionLotFactory(Settings);
        var bidder = new SimulatedBidder(Settings);
        var units = 0;
        var average = auction.suggestPrice * 2.0 / auction.unitAmount / 5;
        var gained = 0.0;
        for (var round = 0; round < LotCount; round++)
        {
            var lot = lotFactory.CreateLot(auction, auction.GetLevel(), new Random(round), DateTime.UnixEpoch);
            var profitWithRival = Earn(lot, round);
            lot.units.ForEach(static unit => unit.bids.Remove(unit.bids.MaxBy(static bid => bid.Value).Key));
            gained += Earn(lot, round) - profitWithRival;
            units += lot.units.Count;
        }

        return 100 * GetPriceInGems("kick") * Settings.Economy.GetCoinsPerGem(auction.GetLevel()) / (gained / units);

        double Earn(AuctionUnitsData lot, int seed)
        {
            var prices = bidder.BidOnUnits(lot, average, int.MaxValue, new Random(seed));
            return lot.units.Select((unit, index) => prices[index] > 0 ? unit.items.Sum(static item => item.price) - prices[index] : 0).Sum();
        }
    }

    /// <summary>Returns the price of one power-up in gems.</summary>
    static double GetPriceInGems(string powerUpId)
    {
        var product = Settings.Get<SettingsPowerUpOffersScriptable>().Data.GetOfferForPowerUp(powerUpId)!.gameProductId;
        var offer = Settings.Get<SettingsIAPStoreScriptable>().Data.storeData.GetProductByID(product)!;
        return (double)offer.pricing.cost / offer.rewards[0].value;
    }

    /// <summary>Returns the additional profit for each gem, if a sensible bidder uses the calculator's estimate.</summary>
    static double GetCalculatorProfitPerGem(int level)
    {
        var step = AuctionAtLevel.GetMostExpensiveOnRoad(Settings, level);
        var random = new Random(7);
        var lotFactory = new AuctionLotFactory(Settings);
        var bidder = new SimulatedBidder(Settings);
        var variation = Settings.Get<SettingsPowerUpScriptable>().Data.calculator.estimationVariation;
        var average = step.SuggestedMoney * 2.0 / step.Auction.unitAmount / 5;
        var totalProfit = 0.0;
        var units = 0;
        for (var round = 0; round < LotCount; round++)
        {
            var lot = lotFactory.CreateLot(step.Auction, level, random, DateTime.UnixEpoch);
            totalProfit += AuctionEconomy.GetProfit(lot, bidder.BidOnUnits(lot, average, int.MaxValue, random,
                unit => BidLimitFactor * GetAverageEstimate(unit.items.Sum(static item => item.price), variation, random)))
                - AuctionEconomy.GetProfit(lot, bidder.BidOnUnits(lot, average, int.MaxValue, random));
            units += lot.units.Count;
        }

        return GetProfitPerGem("calculator", totalProfit / units, level);
    }

    /// <summary>Returns the additional profit for each gem, if the player uses the wallet power-up in a Dutch auction. It shows the highest rival's limit;
    /// without it, the player only knows the opening price.</summary>
    static double GetWalletProfitPerGem(AuctionAtLevel step)
    {
        var lotFactory = new AuctionLotFactory(Settings);
        var random = new Random(3);
        var rules = Settings.Get<SettingsClassicAuctionGameplayScriptable>().Data;
        var variation = Settings.Get<SettingsPowerUpScriptable>().Data.wallet.estimationVariation;
        AuctionUnitData[] units =
            [.. Enumerable.Range(0, LotCount).SelectMany(_ => lotFactory.CreateLot(step.Auction, step.Level, random, DateTime.UnixEpoch).units)];
        return GetProfitPerGem("wallet",
            GetBestProfit(unit => GetAverageEstimate(unit.bids.Values.Max(), variation, random)) - GetBestProfit(static unit => unit.initialValue), step.Level);

        double GetBestProfit(Func<AuctionUnitData, double> getKnownPrice)
        {
            var knownPrices = Array.ConvertAll(units, unit => getKnownPrice(unit));
            return Enumerable.Range(30, 100).Max(percent => units.Zip(knownPrices).Average(one =>
            {
                var price = rules.GetLowestDutchAuctionPrice(one.First.initialValue, (int)(percent * one.Second / 100));
                return price < rules.GetLowestDutchAuctionPrice(one.First.initialValue, one.First.bids.Values.Max()) ? 0
                    : one.First.items.Sum(static item => item.price) - price;
            }));
        }
    }

    /// <summary>Returns the profit for each gem, measured in profits of average auctions.</summary>
    static double GetProfitPerGem(string powerUpId, double profit, int level)
    {
        var perGem = profit / GetPriceInGems(powerUpId)
            / AuctionProfitEstimator.EstimateCoinProfitPerAuction(Settings.Get<DatabaseAuctionsScriptable>(), level);
        Console.WriteLine($"level {level,2}: a {powerUpId} gains {profit:0} coins, a gem {perGem:0.000} auctions");
        return perGem;
    }

    static double GetAverageEstimate(int value, float variation, Random random)
    {
        var (min, max) = ItemValueCalculator.GetEstimationRange(value, variation, random);
        return (min + max) / 2.0;
    }

    static double GetHighestQuizPowerUpPrice()
    {
        var powerUps = Settings.Get<SettingsPowerUpScriptable>().Data;
        var price = GameplayType.GUESS_THE_PRICE.AvailablePowerUpIds.Max(id => powerUps.GetConfigForPowerUp(id)!.costData.price);
        var lotFactory = new AuctionLotFactory(Settings);
        var random = new Random(5);
        return Settings.Get<DatabaseAuctionsScriptable>().auctions.Where(static auction => auction.gameplayType == GameplayType.GUESS_THE_PRICE).Max(auction =>
            price * Settings.Economy.GetCoinsPerGem(auction.GetLevel()) / Enumerable.Range(0, LotCount)
                .SelectMany(_ => lotFactory.CreateLot(auction, auction.GetLevel(), random, DateTime.UnixEpoch).units)
                .Average(static unit => unit.items[0].price));
    }
}

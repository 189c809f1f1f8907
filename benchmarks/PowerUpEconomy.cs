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
        var unlockLevel = Settings.Get<SettingsPowerUpScriptable>().Data.kick.unlockLevel;
        var auction = Settings.Get<DatabaseAuctionsScriptable>().auctions
            .First(auction => auction.gameplayType == GameplayType.CLASSIC && auction.GetLevel() >= unlockLevel);
        var lotFactory = new AuctionLotFactory(Settings);
        var additionalProfit = 0.0;
        var unitCount = 0;
        for (var round = 0; round < LotCount; round++)
        {
            var lot = lotFactory.CreateLot(auction, auction.GetLevel(), new Random(round), DateTime.UnixEpoch);
            var profitWithRival = PlayAuction(lot, auction, seed: round);
            lot.units.ForEach(KickHighestRival);
            additionalProfit += PlayAuction(lot, auction, seed: round) - profitWithRival;
            unitCount += lot.units.Count;
        }

        var coinsPerGem = Settings.Economy.GetCoinsPerGem(auction.GetLevel());
        var profitPerKick = additionalProfit / unitCount;
        return 100 * GetPriceInGems("kick") * coinsPerGem / profitPerKick;
    }

    static void KickHighestRival(AuctionUnitData unit) => unit.bids.Remove(unit.bids.MaxBy(static bid => bid.Value).Key);

    /// <summary>Returns a sensible bidder's profit. The same seed leads to the same estimates.</summary>
    static double PlayAuction(AuctionUnitsData lot, SettingsAuctionData auction, int seed)
    {
        var averageItemValue = GetExpectedItemValue(auction.suggestPrice, auction.unitAmount);
        var prices = new SimulatedBidder(Settings).BidOnUnits(lot, averageItemValue, new Random(seed));
        return AuctionEconomy.GetProfit(lot, prices);
    }

    /// <summary>Returns the average value that the player expects of an item. All items together should be worth twice the suggested money.</summary>
    static double GetExpectedItemValue(int suggestedMoney, int unitCount)
    {
        const int itemsPerUnit = 5;
        return suggestedMoney * 2.0 / unitCount / itemsPerUnit;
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
        var auction = AuctionAtLevel.GetMostExpensiveOnRoad(Settings, level);
        var averageItemValue = GetExpectedItemValue(auction.SuggestedMoney, auction.Settings.unitAmount);
        var variation = Settings.Get<SettingsPowerUpScriptable>().Data.calculator.estimationVariation;
        var lotFactory = new AuctionLotFactory(Settings);
        var bidder = new SimulatedBidder(Settings);
        var random = new Random(7);
        var additionalProfit = 0.0;
        var unitCount = 0;
        for (var round = 0; round < LotCount; round++)
        {
            var lot = lotFactory.CreateLot(auction.Settings, level, random, DateTime.UnixEpoch);
            var pricesWithCalculator = bidder.BidOnUnits(lot, averageItemValue, random, GetLimitFromCalculator);
            var usualPrices = bidder.BidOnUnits(lot, averageItemValue, random);
            additionalProfit += AuctionEconomy.GetProfit(lot, pricesWithCalculator) - AuctionEconomy.GetProfit(lot, usualPrices);
            unitCount += lot.units.Count;
        }

        return GetProfitPerGem("calculator", additionalProfit / unitCount, level);

        double GetLimitFromCalculator(AuctionUnitData unit) => BidLimitFactor * GetAverageEstimate(unit.TotalValue, variation, random);
    }

    /// <summary>Returns the additional profit for each gem, if the player uses the wallet power-up in a Dutch auction. It shows the highest rival's limit;
    /// without it, the player only knows the opening price.</summary>
    static double GetWalletProfitPerGem(AuctionAtLevel auction)
    {
        var random = new Random(3);
        var lots = new AuctionLotFactory(Settings).CreateLots(LotCount, auction.Settings, auction.Level, random);
        AuctionUnitData[] units = [.. lots.SelectMany(static lot => lot.units)];
        var variation = Settings.Get<SettingsPowerUpScriptable>().Data.wallet.estimationVariation;
        var shownLimits = Array.ConvertAll(units, unit => GetAverageEstimate(unit.bids.Values.Max(), variation, random));
        var openingPrices = Array.ConvertAll(units, static unit => (double)unit.initialValue);

        var additionalProfit = GetBestDutchAuctionProfit(units, shownLimits) - GetBestDutchAuctionProfit(units, openingPrices);
        return GetProfitPerGem("wallet", additionalProfit, auction.Level);
    }

    /// <summary>Returns the average profit in Dutch auctions if the player waits until the price has fallen to a certain percentage of the known prices. Uses
    /// the percentage that leads to the highest profit.</summary>
    static double GetBestDutchAuctionProfit(AuctionUnitData[] units, double[] knownPrices)
    {
        var rules = Settings.Get<SettingsClassicAuctionGameplayScriptable>().Data;
        var triedPercentages = Enumerable.Range(start: 30, count: 100);
        return triedPercentages.Max(GetAverageProfit);

        double GetAverageProfit(int percent)
        {
            var profits = units.Zip(knownPrices, (unit, knownPrice) =>
                GetDutchAuctionProfit(rules, unit, wantedPrice: (int)(percent * knownPrice / 100)));
            return profits.Average();
        }
    }

    /// <summary>Returns the profit from a unit that the player buys at the wanted price; 0 if a rival buys it earlier.</summary>
    static int GetDutchAuctionProfit(SettingsClassicAuctionGameplayData rules, AuctionUnitData unit, int wantedPrice)
    {
        var playerPrice = rules.GetLowestDutchAuctionPrice(unit.initialValue, wantedPrice);
        var rivalPrice = rules.GetLowestDutchAuctionPrice(unit.initialValue, unit.bids.Values.Max());
        return playerPrice < rivalPrice ? 0 : unit.TotalValue - playerPrice;
    }

    /// <summary>Returns the profit for each gem, measured in profits of average auctions.</summary>
    static double GetProfitPerGem(string powerUpId, double profit, int level)
    {
        var profitPerGem = profit / GetPriceInGems(powerUpId) / Settings.GetAuctionProfit(level);
        Console.WriteLine($"level {level,2}: a {powerUpId} gains {profit:0} coins, a gem {profitPerGem:0.000} auctions");
        return profitPerGem;
    }

    static double GetAverageEstimate(int value, float variation, Random random)
    {
        var (min, max) = ItemValueCalculator.GetEstimationRange(value, variation, random);
        return (min + max) / 2.0;
    }

    /// <summary>Returns the price of the most expensive power-up in Guess the Price, as a multiple of an average item's price.</summary>
    static double GetHighestQuizPowerUpPrice()
    {
        var powerUps = Settings.Get<SettingsPowerUpScriptable>().Data;
        var priceInGems = GameplayType.GUESS_THE_PRICE.AvailablePowerUpIds.Max(id => powerUps.GetConfigForPowerUp(id)!.costData.price);
        var lotFactory = new AuctionLotFactory(Settings);
        var random = new Random(5);
        var auctions = Settings.Get<DatabaseAuctionsScriptable>().auctions.Where(static auction => auction.gameplayType == GameplayType.GUESS_THE_PRICE);
        return auctions.Max(auction =>
        {
            var priceInCoins = priceInGems * Settings.Economy.GetCoinsPerGem(auction.GetLevel());
            var lots = lotFactory.CreateLots(LotCount, auction, auction.GetLevel(), random);

            // each storage unit of these auctions contains a single item
            return priceInCoins / lots.SelectMany(static lot => lot.units).Average(static unit => unit.items[0].price);
        });
    }
}

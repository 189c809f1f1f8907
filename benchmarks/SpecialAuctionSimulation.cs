namespace Bench;

/// <summary>Plays many auctions of a special type, once as a sensible player and once as a careless one.</summary>
sealed class SpecialAuctionSimulation(Settings settings, AuctionAtLevel auction, Random random)
{
    const int LotCount = 1000;

    /// <summary>A sensible player bids up to this fraction of the estimated value.</summary>
    const double BidLimitFactor = 0.85;

    readonly SettingsClassicAuctionGameplayData rules = settings.Get<SettingsClassicAuctionGameplayScriptable>().Data;

    double totalValue, sensibleProfit, carelessProfit, fallingSeconds;
    int unitCount, overpricedUnits;

    public double AverageLotValue => totalValue / LotCount;

    /// <summary>The coins that a sensible player earns in an auction.</summary>
    public double AverageProfit => sensibleProfit / LotCount;

    /// <summary>What a player earns who accepts every first price and guesses blindly, as a fraction of a sensible player's earnings.</summary>
    public double CarelessProfitFraction => carelessProfit / sensibleProfit;

    /// <summary>The percentage of storage units that are offered above their value.</summary>
    public double OverpricedPercent => 100.0 * overpricedUnits / Math.Max(1, unitCount);

    /// <summary>How many seconds it takes on average until a falling price reaches the highest rival limit.</summary>
    public double SecondsUntilRivalBuys => fallingSeconds / Math.Max(1, unitCount);

    /// <summary>Plays all auctions, and sums up what the sensible and the careless player earn.</summary>
    public void PlayAllAuctions()
    {
        var lotFactory = new AuctionLotFactory(settings);
        for (var round = 0; round < LotCount; round++)
        {
            var lot = lotFactory.CreateLot(auction.Settings, auction.Level, random, DateTime.UnixEpoch);
            totalValue += lot.units.Sum(static unit => (double)unit.TotalValue);
            if (auction.Settings.gameplayType == GameplayType.GUESS_THE_PRICE)
            {
                sensibleProfit += PlayGuessThePrice(lot, isSensible: true);
                carelessProfit += PlayGuessThePrice(lot, isSensible: false);
            }
            else
                lot.units.ForEach(PlayUnit);
        }
    }

    /// <summary>Plays for one storage unit, and adds what the sensible and the careless player earn.</summary>
    void PlayUnit(AuctionUnitData unit)
    {
        unitCount++;
        var bidLimit = BidLimitFactor * unit.items.Sum(EstimatePrice);
        switch (auction.Settings.gameplayType)
        {
            case GameplayType.BID_OR_PASS:
                PlayBidOrPass(unit, bidLimit);
                break;
            case GameplayType.DUTCH:
                PlayDutchAuction(unit, bidLimit);
                break;
            default:
                // all other types are played like classic auctions, in which careless players aren't simulated
                var price = rules.GetLowestWinningBid(unit.initialValue, unit.bids.Values.Max());
                sensibleProfit += GetProfitWithinLimit(unit, price, bidLimit);
                break;
        }
    }

    /// <summary>Offers the unit for a fixed price. A sensible player accepts a price within the limit, and a careless one accepts any price.</summary>
    void PlayBidOrPass(AuctionUnitData unit, double bidLimit)
    {
        var offeredPrice = rules.GetPriceInBidOrPassAuction(unit.initialValue, unit.bids.Values.Max());
        if (offeredPrice > unit.TotalValue)
            overpricedUnits++;

        sensibleProfit += GetProfitWithinLimit(unit, offeredPrice, bidLimit);
        carelessProfit += unit.TotalValue - offeredPrice;
    }

    /// <summary>Lets the price fall until a rival buys. A sensible player buys as soon as the price is within the limit, a careless one at once.</summary>
    void PlayDutchAuction(AuctionUnitData unit, double bidLimit)
    {
        var rivalPrice = rules.GetLowestDutchAuctionPrice(unit.initialValue, unit.bids.Values.Max());
        AddSecondsUntilPrice(rivalPrice, unit);

        var sensiblePrice = unit.initialValue;
        while (sensiblePrice > bidLimit && sensiblePrice > rivalPrice)
            sensiblePrice = rules.GetNextDutchAuctionPrice(sensiblePrice);

        sensibleProfit += GetProfitWithinLimit(unit, sensiblePrice, bidLimit);
        carelessProfit += unit.TotalValue - unit.initialValue;
    }

    /// <summary>Adds the time in which the price of a unit falls to the price at which a rival buys it.</summary>
    void AddSecondsUntilPrice(int rivalPrice, AuctionUnitData unit)
    {
        var secondsPerStep = settings.Get<SettingsDutchAuctionGameplayScriptable>().Data.secondsToChangeValue;
        for (var price = unit.initialValue; price > rivalPrice; price = rules.GetNextDutchAuctionPrice(price))
            fallingSeconds += secondsPerStep;
    }

    /// <summary>Returns the unit's value minus its price; 0 if the price is above the player's limit, because the player then doesn't buy.</summary>
    static double GetProfitWithinLimit(AuctionUnitData unit, int price, double bidLimit) => price <= bidLimit ? unit.TotalValue - price : 0;

    /// <summary>Plays Guess the Price and returns the earnings. A sensible player chooses the price nearest to the estimate, and a careless one chooses at
    /// random.</summary>
    double PlayGuessThePrice(AuctionUnitsData lot, bool isSensible)
    {
        var quizRules = auction.Settings.guessThePrice!;
        var correctGuesses = 0;
        var earnings = 0.0;
        foreach (var unit in lot.units)
        {
            // in this type of auction, a unit contains a single item
            var item = unit.items[0];
            var isCorrect = GuessPrice(item, quizRules, isSensible) == item.price;
            if (isCorrect)
            {
                correctGuesses++;
                earnings += item.price;
            }
        }

        var reward = quizRules.reward!;
        return correctGuesses >= reward.correctGuessesRequired ? earnings + DrawBonusItemPrice(reward.poolConfigId) : earnings;
    }

    int GuessPrice(RuntimeItemData item, SettingsGuessThePriceData quizRules, bool isSensible)
    {
        var quiz = new GuessThePriceData { currentItem = item };
        quiz.GeneratePrices(quizRules.minPriceVariation, quizRules.maxPriceVariation);

        var estimate = EstimatePrice(item);
        if (isSensible)
            return quiz.priceChoices.MinBy(price => Math.Abs(price - estimate));

        // a careless player ignores the estimate
        return quiz.priceChoices[random.Next(GuessThePriceData.NUMBER_OF_CHOICES)];
    }

    /// <summary>Returns the estimate that the player gets by inspecting an item. It differs from the real price by a random factor.</summary>
    double EstimatePrice(RuntimeItemData item)
    {
        double min = rules.inspectConfig.minEstimationVariation;
        double max = rules.inspectConfig.maxEstimationVariation;
        return item.price * (min + (max - min) * random.NextDouble());
    }

    double DrawBonusItemPrice(string poolConfigId)
    {
        var pool = settings.Get<DatabaseAuctionPoolsScriptable>().GetPoolById(poolConfigId)!;
        var itemConfigId = random.PickWeighted(pool.items, static item => item.probability).itemConfigId;
        return settings.Get<DatabaseItemsScriptable>().GetItemById(itemConfigId)!.Data.price;
    }
}

namespace Bench;

/// <summary>Simulates the bidding without waiting for clocks. Rivals bid up to their limits, and the player up to a fraction of the estimated value.</summary>
sealed class SimulatedBidder(Settings settings)
{
    /// <summary>The fraction of a storage unit's items that the player inspects, and the fraction of the estimated value up to which the player bids.</summary>
    const double InspectedFraction = 2 / 3.0, BidLimitFactor = 0.85;

    readonly SettingsClassicAuctionGameplayData rules = settings.Get<SettingsClassicAuctionGameplayScriptable>().Data;

    /// <summary>Returns the price that the player pays for each storage unit; 0 for units that a rival wins.</summary>
    /// <param name="averageItemValue">The average value of an item in this auction. The player assumes it for items that weren't inspected.</param>
    /// <param name="getLimit">Returns the player's highest bid for a unit. If this is null, the player estimates the unit's value.</param>
    /// <param name="money">The coins that the player can spend on all units together. There is no limit unless this is given.</param>
    public int[] BidOnUnits(
        AuctionUnitsData lot, double averageItemValue, Random random, Func<AuctionUnitData, double>? getLimit = null, int money = int.MaxValue)
    {
        getLimit ??= unit => BidLimitFactor * EstimateUnitValue(unit, averageItemValue, random);
        var paidPrices = new int[lot.units.Count];
        for (var index = 0; index < paidPrices.Length; index++)
        {
            var unit = lot.units[index];
            var winningBid = rules.GetLowestWinningBid(unit.initialValue, unit.bids.Values.Max());
            if (winningBid > getLimit(unit) || winningBid > money)
                continue;

            paidPrices[index] = winningBid;
            money -= winningBid;
        }

        return paidPrices;
    }

    /// <summary>Creates the request that ends an auction. It says who has won each storage unit, and which items the player takes home.</summary>
    /// <param name="prices">The price that the player pays for each storage unit; 0 for units that a rival wins.</param>
    public FinishAuctionRequest CreateFinishRequest(AuctionUnitsData lot, int[] prices, IEnumerable<RuntimeItemData> chosenItems) => new()
    {
        playerAuctionId = lot.playerAuctionId,
        boughtUnits = [.. prices.Select(static price => price > 0 ? 1 : 0)],
        unitsFinalBids = [.. prices],
        chosenItemsData = [.. chosenItems.Select(static item => item.playerItemId)],
        biddersProfits = GetRivalProfits(lot, prices),
    };

    /// <summary>Returns the profit of each rival, by name. Of the units that the player doesn't buy, each goes to the rival with the highest limit.</summary>
    Dictionary<string, int> GetRivalProfits(AuctionUnitsData lot, int[] prices)
    {
        var profits = lot.units[0].bids.Keys.ToDictionary(static rival => rival, static _ => 0);
        var lostUnits = lot.units.Where((_, index) => prices[index] == 0);
        foreach (var unit in lostUnits)
        {
            var bids = unit.bids.OrderByDescending(static bid => bid.Value).ToArray();
            if (bids.Length == 0)
                continue;

            // the winner only has to outbid the rival with the second highest limit, if there is one
            var winner = bids[0].Key;
            var secondHighestLimit = bids.Length > 1 ? bids[1].Value : 0;
            profits[winner] += unit.TotalValue - rules.GetLowestWinningBid(unit.initialValue, secondHighestLimit);
        }

        return profits;
    }

    /// <summary>Estimates the value of a storage unit. The player inspects some of its items, chosen at random, and assumes the average value for the
    /// others.</summary>
    double EstimateUnitValue(AuctionUnitData unit, double averageItemValue, Random random)
    {
        var inspectedCount = (int)Math.Ceiling(unit.items.Count * InspectedFraction);
        var minFactor = rules.inspectConfig.minEstimationVariation;
        var maxFactor = rules.inspectConfig.maxEstimationVariation;
        var estimatedValue = 0.0;
        foreach (var (index, item) in unit.items.OrderBy(_ => random.Next()).Index())
            if (index < inspectedCount)
                estimatedValue += item.price * (minFactor + (maxFactor - minFactor) * random.NextDouble());
            else
                estimatedValue += averageItemValue;
        return estimatedValue;
    }
}

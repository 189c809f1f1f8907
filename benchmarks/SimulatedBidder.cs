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
    public int[] BidOnUnits(AuctionUnitsData lot, double averageItemValue, int money, Random random, Func<AuctionUnitData, double>? getLimit = null) =>
        [.. lot.units.Select(unit =>
        {
            var price = rules.GetLowestWinningBid(unit.initialValue, unit.bids.Values.Max());
            if (price > (getLimit?.Invoke(unit) ?? BidLimitFactor * EstimateUnitValue(unit, averageItemValue, random)) || price > money)
                return 0;

            money -= price;
            return price;
        })];

    /// <summary>Returns the profit of each rival, by name. Of the units that the player doesn't buy, each goes to the rival with the highest limit.</summary>
    /// <param name="prices">The price that the player pays for each storage unit; 0 for units that a rival wins.</param>
    public Dictionary<string, int> GetRivalProfits(AuctionUnitsData lot, int[] prices)
    {
        var profits = lot.units[0].bids.Keys.ToDictionary(static rival => rival, static _ => 0);
        foreach (var unit in lot.units.Where((_, index) => prices[index] == 0))
            if (unit.bids.OrderByDescending(static bid => bid.Value).ToArray() is [var buyer, .. var others])
                profits[buyer.Key] += unit.items.Sum(static item => item.price) - rules.GetLowestWinningBid(unit.initialValue, others.FirstOrDefault().Value);
        return profits;
    }

    double EstimateUnitValue(AuctionUnitData unit, double averageItemValue, Random random)
    {
        var inspectedCount = (int)Math.Ceiling(unit.items.Count * InspectedFraction);
        var min = rules.inspectConfig.minEstimationVariation;
        var max = rules.inspectConfig.maxEstimationVariation;
        return unit.items.OrderBy(_ => random.Next())
            .Select((item, index) => index < inspectedCount ? item.price * (min + (max - min) * random.NextDouble()) : averageItemValue).Sum();
    }
}

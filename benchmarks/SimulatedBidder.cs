namespace Bench;

/// <summary>Simulates bidding without waiting for clocks: rivals bid up to their limits, and the player up to a share of the estimated value.</summary>
sealed class SimulatedBidder(Settings settings)
{
    /// <summary>The share of a unit's items that the player inspects, and the share of the estimated value up to which the player bids.</summary>
    const double InspectedShare = 2 / 3.0, BidShare = 0.85;

    readonly SettingsClassicAuctionGameplayData rules = settings.Get<SettingsClassicAuctionGameplayScriptable>().Data;

    /// <summary>Returns the price paid for each unit, or 0 for units that a rival wins.</summary>
    /// <param name="average">Average value of an item in this auction. The player assumes it for items that weren't inspected.</param>
    /// <param name="limit">Returns the highest bid for a unit. If null, the player estimates the unit's value.</param>
    public int[] Bid(AuctionUnitsData lot, double average, int money, Random random, Func<AuctionUnitData, double>? limit = null) =>
        [.. lot.units.Select(unit =>
        {
            var price = rules.GetLowestWinningBid(unit.initialValue, unit.bids.Values.Max());
            if (price > (limit?.Invoke(unit) ?? BidShare * Estimate(unit, average, random)) || price > money)
                return 0;
            money -= price;
            return price;
        })];

    double Estimate(AuctionUnitData unit, double average, Random random)
    {
        var seen = (int)Math.Ceiling(unit.items.Count * InspectedShare);
        var (least, most) = (rules.inspectConfig.minEstimationVariation, rules.inspectConfig.maxEstimationVariation);
        return unit.items.OrderBy(_ => random.Next())
            .Select((item, index) => index < seen ? item.price * (least + (most - least) * random.NextDouble()) : average).Sum();
    }
}

namespace Bench;

/// <summary>Plays a lot without clocks: its rivals go up to their limits, and the player as far as he trusts his eyes.</summary>
sealed class SensibleBidder(Settings settings)
{
    /// <summary>What he looks at of a unit, and up to which share of his estimate he bids.</summary>
    const double Seen = 2 / 3.0, Courage = 0.85;

    readonly SettingsClassicAuctionGameplayData rules = settings.Get<SettingsClassicAuctionGameplayScriptable>().Data;

    /// <summary>The prices of the units that he gets; 0 for the others.</summary>
    /// <param name="average">What a find of this auction is worth on average; he takes it for all that he didn't see.</param>
    /// <param name="limit">Looks at nothing, and bids up to what this says of a unit.</param>
    public int[] Bid(AuctionUnitsData lot, double average, int money, Random chance, Func<AuctionUnitData, double>? limit = null) => [.. lot.units.Select(unit =>
    {
        var price = rules.GetLowestWinningBid(unit.initialValue, unit.bids.Values.Max());
        if (price > (limit?.Invoke(unit) ?? Courage * Estimate(unit, average, chance)) || price > money)
            return 0;
        money -= price;
        return price;
    })];

    double Estimate(AuctionUnitData unit, double average, Random chance)
    {
        var seen = (int)Math.Ceiling(unit.items.Count * Seen);
        var (least, most) = (rules.inspectConfig.minEstimationVariation, rules.inspectConfig.maxEstimationVariation);
        return unit.items.OrderBy(_ => chance.Next()).Select((item, index) => index < seen ? item.price * (least + (most - least) * chance.NextDouble()) : average).Sum();
    }
}

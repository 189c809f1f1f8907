namespace Bench;

/// <summary>Checks that auctions beside the main road still pay off when the player has progressed further.</summary>
static class MapPinEconomy
{
    const int Decade = 10, Decades = 6;

    public static IEnumerable<Figure> All =>
    [
        new("economy", "the best pin of a kind for energy, below half of the road's gain", "%", 0,
            static () => Enumerable.Range(1, Decades).Max(static decade => Math.Max(0, 50 - 100 * GetLeast(decade * Decade)))),
    ];

    /// <summary>Returns the gain for each point of energy of the worst type of pin at this level, as a share of the main road's.</summary>
    static double GetLeast(int level)
    {
        var gains = AuctionEconomy.Gains.Concat(AuctionTypeEconomy.Gains).Where(one => one.Step.Level <= level)
            .GroupBy(static one => one.Step.Auction.id).ToDictionary(static steps => steps.Key, static steps => steps.MaxBy(static one => one.Step.Level));
        var kinds = BenchmarkSettings.Settings.Get<SettingsMapGameplayPinsScriptable>().Data.gameplayPinsData
            .SelectMany(static pin => pin.auctionsData, static (pin, offer) => (pin.mapPinType, offer.auctionId)).Where(one => gains.ContainsKey(one.auctionId))
            .GroupBy(static one => one.mapPinType, one => gains[one.auctionId])
            .Select(static kind => (kind.Key,
                Best: kind.Max(one => (one.Gain + (kind.Key == MapPinType.BARN_FIND ? GetVehicles(one.Step.Auction) : 0)) / one.Step.Energy)));
        var road = AuctionEconomy.GetEarningsPerEnergy(BenchmarkSettings.Settings, level);
        Console.WriteLine($"level {level}: {string.Join(", ", kinds.Select(kind => $"{kind.Key} {kind.Best / road:0%}"))}");
        return kinds.Min(static kind => kind.Best) / road;
    }

    /// <summary>Returns the average gain from building vehicles out of the frames that an auction contains.</summary>
    static double GetVehicles(SettingsAuctionData auction) =>
        auction.extraPoolSpawn.Sum(static spawn => spawn.probability * (spawn.minItems + spawn.maxItems) / 2
            * spawn.pools.SelectMany(static pool => BenchmarkSettings.Settings.Get<DatabaseAuctionPoolsScriptable>()
                .GetPoolById(pool.poolConfigId)!.GetNormalizedProbabilities())
                .Sum(static frame => frame.probability * WorkshopEconomy.GetGain(frame.itemConfigId)));
}

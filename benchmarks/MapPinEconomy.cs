namespace Bench;

/// <summary>Checks that auctions beside the main road still pay off when the player has progressed further.</summary>
static class MapPinEconomy
{
    const int LevelsPerGroup = 10, GroupCount = 6;

    public static IEnumerable<Figure> All =>
    [
        new("economy", "profit per energy of the worst pin type: missing to 50 % of the road's", "%", 0,
            static () => Enumerable.Range(1, GroupCount).Max(static decade => Math.Max(0, 50 - 100 * GetWorstPinTypePercent(decade * LevelsPerGroup)))),
    ];

    /// <summary>Returns the profit for each point of energy at the worst type of map pin for this level, in percent of the main road's.</summary>
    static double GetWorstPinTypePercent(int level)
    {
        var profitsByAuction = AuctionEconomy.AverageProfits.Concat(AuctionTypeEconomy.AverageProfits).Where(one => one.Step.Level <= level)
            .GroupBy(static one => one.Step.Auction.id).ToDictionary(static levels => levels.Key, static levels => levels.MaxBy(static one => one.Step.Level));
        var pinTypes = BenchmarkSettings.Settings.Get<SettingsMapGameplayPinsScriptable>().Data.gameplayPinsData
            .SelectMany(static pin => pin.auctionsData, static (pin, offer) => (pin.mapPinType, offer.auctionId))
            .Where(one => profitsByAuction.ContainsKey(one.auctionId))
            .GroupBy(static one => one.mapPinType, one => profitsByAuction[one.auctionId])
            .Select(static pinType => (pinType.Key,
                Best: pinType.Max(one => (one.Gain + (pinType.Key == MapPinType.BARN_FIND ? GetVehicleProfit(one.Step.Auction) : 0)) / one.Step.EntryEnergy)));
        var roadProfit = AuctionEconomy.GetEarningsPerEnergy(BenchmarkSettings.Settings, level);
        Console.WriteLine($"level {level}: {string.Join(", ", pinTypes.Select(pinType => $"{pinType.Key} {pinType.Best / roadProfit:0%}"))}");
        return pinTypes.Min(static pinType => pinType.Best) / roadProfit;
    }

    /// <summary>Returns the average profit from completing the vehicle frames that an auction contains.</summary>
    static double GetVehicleProfit(SettingsAuctionData auction) =>
        auction.extraPoolSpawn.Sum(static spawn => spawn.probability * (spawn.minItems + spawn.maxItems) / 2
            * spawn.pools.SelectMany(static pool => BenchmarkSettings.Settings.Get<DatabaseAuctionPoolsScriptable>()
                .GetPoolById(pool.poolConfigId)!.GetNormalizedProbabilities())
                .Sum(static frame => frame.probability * WorkshopEconomy.GetVehicleProfit(frame.itemConfigId)));
}

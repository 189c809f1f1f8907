namespace Bench;

/// <summary>Checks that auctions beside the main road still pay off when the player has progressed further.</summary>
static class MapPinEconomy
{
    const int LevelsPerGroup = 10, GroupCount = 6;

    public static IEnumerable<Figure> All =>
    [
        new("economy", "profit per energy of the worst pin type: missing to 50 % of the road's", "%", 0,
            static () => Enumerable.Range(1, GroupCount).Max(static group => Math.Max(0, 50 - 100 * GetWorstPinTypeFactor(group * LevelsPerGroup)))),
    ];

    /// <summary>Returns how much players earn for each point of energy at the worst type of map pin, as a fraction of their earnings on the main
    /// road.</summary>
    static double GetWorstPinTypeFactor(int level)
    {
        var roadProfit = AuctionEconomy.GetEarningsPerEnergy(BenchmarkSettings.Settings, level);
        var bestProfitByPinType = GetBestProfitByPinType(level);
        Console.WriteLine($"level {level}: {string.Join(", ", bestProfitByPinType.Select(one => $"{one.Key} {one.Value / roadProfit:0%}"))}");
        return bestProfitByPinType.Values.Min() / roadProfit;
    }

    /// <summary>Returns how much a player of this level can earn for each point of energy, at the best map pin of each type.</summary>
    static Dictionary<MapPinType, double> GetBestProfitByPinType(int level)
    {
        var profitsByAuction = GetProfitsByAuction(level);
        List<(MapPinType PinType, double Profit)> profits = [];
        foreach (var pin in BenchmarkSettings.Settings.Get<SettingsMapGameplayPinsScriptable>().Data.gameplayPinsData)
            foreach (var offer in pin.auctionsData)
                if (profitsByAuction.TryGetValue(offer.auctionId, out var auction))
                    profits.Add((pin.mapPinType, GetProfitPerEnergy(pin.mapPinType, auction)));

        return profits.GroupBy(static one => one.PinType, static one => one.Profit)
            .ToDictionary(static profitsOfType => profitsOfType.Key, static profitsOfType => profitsOfType.Max());
    }

    /// <summary>Returns the average profit of each auction that a player of this level can enter, by the auction's id. The prices are those of the player's
    /// level.</summary>
    static Dictionary<string, (AuctionAtLevel Auction, double Profit)> GetProfitsByAuction(int level)
    {
        var unlockedAuctions = AuctionEconomy.AverageProfits.Concat(AuctionTypeEconomy.AverageProfits).Where(one => one.Auction.Level <= level);
        return unlockedAuctions.GroupBy(static one => one.Auction.Settings.id)
            .ToDictionary(static priceLevels => priceLevels.Key, static priceLevels => priceLevels.MaxBy(static one => one.Auction.Level));
    }

    static double GetProfitPerEnergy(MapPinType pinType, (AuctionAtLevel Auction, double Profit) one)
    {
        // barns contain vehicle frames, which the player can complete
        var vehicleProfit = pinType == MapPinType.BARN_FIND ? GetVehicleProfit(one.Auction.Settings) : 0;
        return (one.Profit + vehicleProfit) / one.Auction.EntryEnergy;
    }

    /// <summary>Returns the average profit from completing the vehicle frames that an auction contains.</summary>
    static double GetVehicleProfit(SettingsAuctionData auction)
    {
        var pools = BenchmarkSettings.Settings.Get<DatabaseAuctionPoolsScriptable>();

        // the frames are drawn from additional pools
        return auction.extraPoolSpawn.Sum(spawn =>
        {
            var averageFrameCount = spawn.probability * (spawn.minItems + spawn.maxItems) / 2;
            var frames = spawn.pools.SelectMany(pool => pools.GetPoolById(pool.poolConfigId)!.GetNormalizedProbabilities());
            return averageFrameCount * frames.Sum(static frame => frame.probability * WorkshopEconomy.GetVehicleProfit(frame.itemConfigId));
        });
    }
}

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

    /// <summary>Returns the profit for each point of energy at the worst type of map pin for this level, as a fraction of the main road's.</summary>
    static double GetWorstPinTypeFactor(int level)
    {
        var profitsByAuction = GetProfitsByAuction(level);
        var pins = BenchmarkSettings.Settings.Get<SettingsMapGameplayPinsScriptable>().Data.gameplayPinsData;
        var pinTypes = from pin in pins
                       from offer in pin.auctionsData
                       where profitsByAuction.ContainsKey(offer.auctionId)
                       group GetProfitPerEnergy(pin.mapPinType, profitsByAuction[offer.auctionId]) by pin.mapPinType into profits
                       select (Type: profits.Key, BestProfit: profits.Max());

        var roadProfit = AuctionEconomy.GetEarningsPerEnergy(BenchmarkSettings.Settings, level);
        Console.WriteLine($"level {level}: {string.Join(", ", pinTypes.Select(pinType => $"{pinType.Type} {pinType.BestProfit / roadProfit:0%}"))}");
        return pinTypes.Min(static pinType => pinType.BestProfit) / roadProfit;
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
        return auction.extraPoolSpawn.Sum(spawn =>
        {
            var frames = spawn.pools.SelectMany(pool => pools.GetPoolById(pool.poolConfigId)!.GetNormalizedProbabilities());
            return spawn.probability * (spawn.minItems + spawn.maxItems) / 2
                * frames.Sum(static frame => frame.probability * WorkshopEconomy.GetVehicleProfit(frame.itemConfigId));
        });
    }
}

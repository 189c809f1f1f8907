using Microsoft.AspNetCore.Http;

namespace Bench;

/// <summary>Calculates what a player can earn by trading alone, and what the scout Dora brings.</summary>
static class TradingEconomy
{
    const int Days = 60, Swaps = 400, Searches = 60;

    /// <summary>The number of buyers that the most patient seller waits for at the pawnshop. The last one's offer is accepted.</summary>
    const int Buyers = 3;

    static readonly int[] levels = [12, 20, 30, 40, 50];

    static Settings Settings => BenchmarkSettings.Settings;

    /// <param name="Fair">Daily gain from buying at the full price and selling again, measured in average auctions.</param>
    /// <param name="Haggled">The same gain for a player who always makes the best offer when haggling.</param>
    sealed record Result(int Level, double Fair, double Haggled, double Strangers);

    static readonly Lazy<Result[]> results = new(static () =>
    {
        var results = Array.ConvertAll(levels, static level => With(level, Trade));
        Console.WriteLine($"{"level",5} {"stalls, full price",18} {"haggled",8} {"strangers",10}   gained in a day, in average auctions");
        foreach (var one in results)
            Console.WriteLine($"{one.Level,5} {one.Fair,18:0.00} {one.Haggled,8:0.00} {one.Strangers,10:0.00}");
        return results;
    });

    static readonly Lazy<double[]> swaps = new(static () =>
    {
        double[] shares = [.. Enum.GetValues<Rarity>().Where(static rarity => rarity >= 0)
            .Select(static rarity => With(30, (player, now) => Swap(player, now, rarity)))];
        Console.WriteLine($"a swap returns {string.Join(", ", shares.Select(static share => $"{share:0} %"))}");
        return shares;
    });

    public static IEnumerable<Figure> All =>
    [
        new("economy", "gained in a day by buying and selling on the spot, in average auctions", "", 0.1,
            static () => results.Value.Max(static one => one.Fair + one.Strangers)),
        new("economy", "the same by the best haggler", "", 0.25, static () => results.Value.Max(static one => one.Haggled)),
        new("economy", "what a swap returns, off 70 to 90 %", "%", 0,
            static () => swaps.Value.Max(static share => FigureTable.GetDistanceFromRange(share, 70, 90))),
        new("economy", "auctions until a search has brought the last piece of a set", "", 2.5, static () => With(50, SearchLastPieces)),
    ];

    /// <summary>Returns the daily gain from flea market stalls for a player who pays the full price, measured in average auctions.</summary>
    public static double GetStalls(int level) => results.Value.MinBy(one => Math.Abs(one.Level - level))!.Fair;

    static T With<T>(int level, Func<Player, DateTime, T> measure)
    {
        var folder = Directory.CreateTempSubdirectory("trade-");
        try
        {
            using var store = new GameDatabase(Path.Combine(folder.FullName, "players.db"));
            var (player, now) = (new Player("ada", store, level), new DateTime(2030, 5, 1, 12, 0, 0, DateTimeKind.Utc));
            new NewPlayerFactory(Settings).EnsureCreated(player, now);
            (player.Status.level, player.Wallet.sc) = (level, 10_000_000);
            return measure(player, now);
        }
        finally
        {
            folder.Delete(recursive: true);
        }
    }

    static Result Trade(Player player, DateTime now)
    {
        var (rules, items, stalls, strangers) = (Settings.Get<SettingsFleaMarketScriptable>().Data,
            Settings.Get<DatabaseItemsScriptable>(), new FleaMarketOffers(Settings), new BotMarketDeals(Settings));
        var earnings = AuctionProfitEstimator.GetProfit(Settings.Get<DatabaseAuctionsScriptable>(), player.Status.level);
        var counter = GetCounterShare();
        var (fair, haggled, spot) = (0.0, 0.0, 0.0);
        for (var day = 0; day < Days; day++)
        {
            for (var number = 1; number <= 7; number++)
            {
                var stall = new FleaMarketSlotData { slotNumber = number };
                stalls.CreateOffer(new(), stall, player, now);
                if (stall.offer is not [{ bargainType: EnumType.ITEM } find])
                    continue;
                var (asked, worth) = (stall.CalculateBargainValue(stall.offer, rules, items, null),
                    counter * items.GetItemById(find.bargainSubType)!.Data.price);
                fair += Math.Max(0, worth - asked);
                haggled += asked * Haggle(worth / asked, 0);
            }
            // An item bought on the global market is appraised and sold at the pawnshop, or sold to another trader who is looking for it.
            var wishes = strangers.Find(player, TypeNegotiation.REQUISITION, now.AddDays(day))
                .ToLookup(static deal => deal.itemData!.itemConfigId, static deal => deal.negotiationValue!.price);
            foreach (var offer in strangers.Find(player, TypeNegotiation.OFFER, now.AddDays(day))
                .Take(Settings.Get<SettingsGlobalMarketScriptable>().Data.listSize))
                spot += Math.Max(0, Math.Max(counter * WorkshopEconomy.GetAppraisedPrice(Settings, offer.itemData!),
                    wishes[offer.itemData!.itemConfigId].DefaultIfEmpty().Max()) - offer.negotiationValue!.price);
        }
        return new(player.Status.level, fair / Days / earnings, haggled / Days / earnings, spot / Days / earnings);

        // Returns the expected gain of the best offers from this attempt on, as a share of the price asked.
        double Haggle(double worth, int attempt)
        {
            if (attempt == rules.bargainAcceptance.Length)
                return 0;
            var (least, later) = (rules.bargainAcceptance[attempt].rejectionPerc, Haggle(worth, attempt + 1));
            return Enumerable.Range(0, 101).Max(step =>
            {
                var bid = least + (1 - least) * step / 100;
                var taken = step / 100.0;
                return taken * (worth - bid) + (1 - taken) * later;
            });
        }
    }

    static double GetCounterShare()
    {
        var buyers = Settings.Get<SettingsPawnshopScriptable>().Data.offerTaxRate;
        var share = buyers.Sum(static kind => (double)kind.percent * (1 + kind.rate));
        for (var buyer = 1; buyer < Buyers; buyer++)
            share = buyers.Sum(kind => kind.percent * (kind.rate < 0 ? share : 1 + kind.rate));
        return share;
    }

    static object Ask(FeatureEndpoints family, Player player, EndpointType endpoint, object body, DateTime now) =>
        family.Operations.First(operation => operation.Path == EndpointPaths.GetPath(endpoint))
            .Answer(player, new RequestContext(new HeaderDictionary(), Encoding.UTF8.GetBytes(GameJson.Write(body)), now));

    static double Swap(Player player, DateTime now, Rarity rarity)
    {
        var (items, scout) = (Settings.Get<DatabaseItemsScriptable>(), new ScoutEndpoints(Settings));
        var kinds = items.items.Where(kind => kind.Data is { itemType: ItemType.NORMAL, isRelicItem: false }
            && kind.Data.rarity == rarity && kind.Data.IsTradable()).ToArray();
        var (given, received) = (0.0, 0.0);
        for (var swap = 0; swap < Swaps; swap++)
        {
            var find = ItemFactory.Initialize(new() { itemConfigId = kinds[swap % kinds.Length].Data.id }, Settings, now);
            player.AddNewItem(find, now);
            Ask(scout, player, EndpointType.PostScoutStartExchange, new StartExchangeRequest { playerItemId = find.playerItemId }, now);
            var own = player.Get<RuntimeScoutData>();
            given += find.price;
            Ask(scout, player, EndpointType.PostScoutFinishExchange, new { }, own.playerExchangeRequest!.dueDateTime!.Value);
            received += WorkshopEconomy.GetAppraisedPrice(Settings, player.Inventory.itemsData[^1]);
            player.RemoveItem(player.Inventory.itemsData[^1].playerItemId);
        }
        return 100 * received / given;
    }

    /// <summary>Returns the average number of auctions until a missing collection item is found with the scout's help, for the slowest collection.</summary>
    static double SearchLastPieces(Player player, DateTime now)
    {
        var (pins, lots, bidder, chance) = (Settings.Get<SettingsMapGameplayPinsScriptable>().Data,
            new AuctionLotFactory(Settings), new SimulatedBidder(Settings), new Random(5));
        var longest = 0.0;
        foreach (var set in Settings.Get<SettingsCollectionsScriptable>().Data.collections)
        {
            if (pins.FindScoutPin(ScoutType.COLLECTION, set.collectionId) is not { } pin)
                continue;
            var (auctions, pieces) = (0, 0);
            foreach (var piece in set.slotsData.Where(slot => pin.CanContainItem(slot.itemConfigId, player.Status.level)))
                for (var search = 0; search < Searches; search++, pieces++)
                    for (var isFound = false; !isFound; auctions++)
                    {
                        var lot = lots.Create(pin.auctionsData[0].auction!, player.Status.level, chance, now);
                        lots.AddOneOf(lot, [piece.itemConfigId], chance, now);
                        var average = lot.units.SelectMany(static unit => unit.items).Average(static item => item.price);
                        var prices = bidder.Bid(lot, average, int.MaxValue, chance);
                        isFound = lot.units.Index().Any(one => prices[one.Index] > 0 && one.Item.items.Exists(item => item.itemConfigId == piece.itemConfigId));
                    }
            if (pieces > 0)
                longest = Math.Max(longest, (double)auctions / pieces);
        }
        return longest;
    }
}

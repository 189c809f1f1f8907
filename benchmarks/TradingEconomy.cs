using Microsoft.AspNetCore.Http;

namespace Bench;

/// <summary>Calculates how much a player can earn by trading alone, and how useful the scout is.</summary>
static class TradingEconomy
{
    const int DayCount = 60, SwapCount = 400, SearchesPerItem = 60;

    /// <summary>How many buyers the most patient seller waits for at the pawnshop. The last buyer's offer is accepted.</summary>
    const int BuyerCount = 3;

    static readonly int[] levels = [12, 20, 30, 40, 50];

    static Settings Settings => BenchmarkSettings.Settings;

    static readonly Lazy<TradingResult[]> results = new(static () =>
    {
        var results = Array.ConvertAll(levels, static level => MeasureWithPlayer(level, SimulateTrading));
        Console.WriteLine($"{"level",5} {"stalls, full price",18} {"haggled",8} {"strangers",10}   gained in a day, in average auctions");
        foreach (var one in results)
            Console.WriteLine($"{one.Level,5} {one.FullPriceProfit,18:0.00} {one.BargainProfit,8:0.00} {one.MarketProfit,10:0.00}");
        return results;
    });

    static readonly Lazy<double[]> swapReturnPercents = new(static () =>
    {
        double[] shares = [.. Enum.GetValues<Rarity>().Where(static rarity => rarity >= 0)
            .Select(static rarity => MeasureWithPlayer(30, (player, now) => GetSwapReturnPercent(player, now, rarity)))];
        Console.WriteLine($"a swap returns {string.Join(", ", shares.Select(static share => $"{share:0} %"))}");
        return shares;
    });

    public static IEnumerable<Figure> All =>
    [
        new("economy", "daily profit from buying and selling at once, in average auctions", "", 0.1,
            static () => results.Value.Max(static one => one.FullPriceProfit + one.MarketProfit)),
        new("economy", "daily profit of the best bargainer, in average auctions", "", 0.25, static () => results.Value.Max(static one => one.BargainProfit)),
        new("economy", "value of a swapped item: distance from 70 to 90 % of the given one", "%", 0,
            static () => swapReturnPercents.Value.Max(static share => FigureRunner.GetDistanceFromRange(share, 70, 90))),
        new("economy", "auctions with a scout until the last item of a collection is found", "", 2.5,
            static () => MeasureWithPlayer(50, CountAuctionsToLastItem)),
    ];

    /// <summary>Returns the daily profit from flea market stalls for a player who pays the full price, measured in profits of average auctions.</summary>
    public static double GetFleaMarketProfit(int level) => results.Value.MinBy(one => Math.Abs(one.Level - level))!.FullPriceProfit;

    static T MeasureWithPlayer<T>(int level, Func<Player, DateTime, T> measure)
    {
        var folder = Directory.CreateTempSubdirectory("trade-");
        try
        {
            using var database = new GameDatabase(Path.Combine(folder.FullName, "players.db"));
            var player = new Player("ada", database, level);
            var now = new DateTime(2030, 5, 1, 12, 0, 0, DateTimeKind.Utc);
            new NewPlayerFactory(Settings).CreatePlayerIfMissing(player, now);
            player.Status.level = level;
            player.Wallet.Coins = 10_000_000;
            return measure(player, now);
        }
        finally
        {
            folder.Delete(recursive: true);
        }
    }

    static TradingResult SimulateTrading(Player player, DateTime now)
    {
        var rules = Settings.Get<SettingsFleaMarketScriptable>().Data;
        var items = Settings.Get<DatabaseItemsScriptable>();
        var offers = new FleaMarketOfferRules(Settings);
        var botDeals = new BotMarketDealFactory(Settings);
        var earnings = AuctionProfitEstimator.EstimateCoinProfitPerAuction(Settings.Get<DatabaseAuctionsScriptable>(), player.Status.level);
        var pawnshopFactor = GetPawnshopPriceFactor();
        var fairProfit = 0.0;
        var bargainProfit = 0.0;
        var marketProfit = 0.0;
        for (var day = 0; day < DayCount; day++)
        {
            for (var number = 1; number <= 7; number++)
            {
                var stall = new FleaMarketSlotData { slotNumber = number };
                offers.CreateStallOffer(new(), stall, player, now);
                if (stall.offer is not [{ bargainType: EnumType.ITEM } item])
                    continue;
                var price = stall.CalculateBargainValue(stall.offer, rules, items, null);
                var value = pawnshopFactor * items.GetItemById(item.bargainSubType)!.Data.price;
                fairProfit += Math.Max(0, value - price);
                bargainProfit += price * GetBestProfit(value / price, 0);
            }

            // The player sells an item from the market either at the pawnshop, after an appraisal, or to another trader who is looking for it.
            var requestedPrices = botDeals.GetOpenDeals(player, TypeNegotiation.REQUISITION, now.AddDays(day))
                .ToLookup(static deal => deal.itemData!.itemConfigId, static deal => deal.negotiationValue!.price);
            foreach (var offer in botDeals.GetOpenDeals(player, TypeNegotiation.OFFER, now.AddDays(day))
                .Take(Settings.Get<SettingsGlobalMarketScriptable>().Data.listSize))
                marketProfit += Math.Max(0, Math.Max(pawnshopFactor * WorkshopEconomy.GetAppraisedPrice(Settings, offer.itemData!),
                    requestedPrices[offer.itemData!.itemConfigId].DefaultIfEmpty().Max()) - offer.negotiationValue!.price);
        }

        return new(player.Status.level, fairProfit / DayCount / earnings, bargainProfit / DayCount / earnings, marketProfit / DayCount / earnings);

        // Returns the expected profit of the best offers from this attempt on, as a fraction of the requested price.
        double GetBestProfit(double value, int attempt)
        {
            if (attempt == rules.bargainAcceptance.Length)
                return 0;

            var minBid = rules.bargainAcceptance[attempt].rejectionPerc;
            var laterProfit = GetBestProfit(value, attempt + 1);
            return Enumerable.Range(0, 101).Max(step =>
            {
                var bid = minBid + (1 - minBid) * step / 100;
                var probability = step / 100.0;
                return probability * (value - bid) + (1 - probability) * laterProfit;
            });
        }
    }

    static double GetPawnshopPriceFactor()
    {
        var buyers = Settings.Get<SettingsPawnshopScriptable>().Data.offerTaxRate;
        var priceFactor = buyers.Sum(static offerType => (double)offerType.percent * (1 + offerType.rate));
        for (var buyer = 1; buyer < BuyerCount; buyer++)
            priceFactor = buyers.Sum(offerType => offerType.percent * (offerType.rate < 0 ? priceFactor : 1 + offerType.rate));
        return priceFactor;
    }

    static object SendRequest(FeatureEndpoints endpoints, Player player, EndpointType endpoint, object body, DateTime now) =>
        endpoints.Operations.First(operation => operation.Path == EndpointPaths.GetPath(endpoint))
            .Handler(player, new ApiRequest(new HeaderDictionary(), Encoding.UTF8.GetBytes(GameJson.Serialize(body)), now));

    static double GetSwapReturnPercent(Player player, DateTime now, Rarity rarity)
    {
        var items = Settings.Get<DatabaseItemsScriptable>();
        var scout = new ScoutEndpoints(Settings);
        var itemTypes = items.items.Where(itemType => itemType.Data is { itemType: ItemType.NORMAL, isRelicItem: false }
            && itemType.Data.rarity == rarity && itemType.Data.IsTradable()).ToArray();
        var given = 0.0;
        var received = 0.0;
        for (var swap = 0; swap < SwapCount; swap++)
        {
            var item = ItemFactory.InitializeNewItem(new() { itemConfigId = itemTypes[swap % itemTypes.Length].Data.id }, Settings, now);
            player.AddNewItem(item, now);
            SendRequest(scout, player, EndpointType.PostScoutStartExchange, new StartItemExchangeRequest { playerItemId = item.playerItemId }, now);
            var scoutData = player.Get<RuntimeScoutData>();
            given += item.price;
            SendRequest(scout, player, EndpointType.PostScoutFinishExchange, new { }, scoutData.playerExchangeRequest!.dueDateTime!.Value);
            received += WorkshopEconomy.GetAppraisedPrice(Settings, player.Inventory.itemsData[^1]);
            player.RemoveItem(player.Inventory.itemsData[^1].playerItemId);
        }

        return 100 * received / given;
    }

    /// <summary>Returns how many auctions it takes on average to find a missing collection item with the scout's help, for the slowest collection.</summary>
    static double CountAuctionsToLastItem(Player player, DateTime now)
    {
        var pins = Settings.Get<SettingsMapGameplayPinsScriptable>().Data;
        var lotFactory = new AuctionLotFactory(Settings);
        var bidder = new SimulatedBidder(Settings);
        var random = new Random(5);
        var longest = 0.0;
        foreach (var collection in Settings.Get<SettingsCollectionsScriptable>().Data.collections)
        {
            if (pins.FindScoutSearchPin(ScoutType.COLLECTION, collection.collectionId) is not { } pin)
                continue;
            var auctions = 0;
            var itemCount = 0;
            foreach (var slot in collection.slotsData.Where(slot => pin.CanContainItem(slot.itemConfigId, player.Status.level)))
                for (var search = 0; search < SearchesPerItem; search++, itemCount++)
                    for (var isFound = false; !isFound; auctions++)
                    {
                        var lot = lotFactory.CreateLot(pin.auctionsData[0].auction!, player.Status.level, random, now);
                        lotFactory.EnsureLotContainsOneOf(lot, [slot.itemConfigId], random, now);
                        var average = lot.units.SelectMany(static unit => unit.items).Average(static item => item.price);
                        var prices = bidder.BidOnUnits(lot, average, int.MaxValue, random);
                        isFound = lot.units.Index().Any(one => prices[one.Index] > 0 && one.Item.items.Exists(item => item.itemConfigId == slot.itemConfigId));
                    }

            if (itemCount > 0)
                longest = Math.Max(longest, (double)auctions / itemCount);
        }

        return longest;
    }

    /// <param name="FullPriceProfit">The daily profit from buying at the full price and selling again, measured in profits of average auctions.</param>
    /// <param name="BargainProfit">The same profit, for a player who always makes the best possible offer when bargaining.</param>
    sealed record TradingResult(int Level, double FullPriceProfit, double BargainProfit, double MarketProfit);
}

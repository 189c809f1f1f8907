using Microsoft.AspNetCore.Http;

namespace Bench;

/// <summary>Calculates how much a player can earn by trading alone, and how useful the scout is.</summary>
static class TradingEconomy
{
    const int DayCount = 60, StallCount = 7, SwapCount = 400, SearchesPerItem = 60;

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

    /// <summary>Calculates something with a new player of this level, who has enough coins for everything.</summary>
    static T MeasureWithPlayer<T>(int level, Func<Player, DateTime, T> measure)
    {
        using var database = new TemporaryDatabase();
        var player = database.CreatePlayer(seed: level);
        var now = new DateTime(2030, 5, 1, 12, 0, 0, DateTimeKind.Utc);
        new NewPlayerFactory(Settings).CreatePlayerIfMissing(player, now);
        player.Status.level = level;
        player.Wallet.Coins = 10_000_000;
        return measure(player, now);
    }

    /// <summary>Returns how much a player earns each day by buying items and selling them at once: from the stalls of the flea market, with and without
    /// bargaining, and from other traders on the market.</summary>
    static TradingResult SimulateTrading(Player player, DateTime now)
    {
        var stallRules = new FleaMarketOfferRules(Settings);
        var botDeals = new BotMarketDealFactory(Settings);
        var fullPriceProfit = 0.0;
        var bargainProfit = 0.0;
        var marketProfit = 0.0;
        for (var day = 0; day < DayCount; day++)
        {
            for (var stallNumber = 1; stallNumber <= StallCount; stallNumber++)
            {
                if (CreateStallItem(stallRules, player, stallNumber, now) is not { } item)
                    continue;

                fullPriceProfit += Math.Max(0, item.ResalePrice - item.FullPrice);

                // when bargaining, all prices are fractions of the full price
                var resaleFraction = item.ResalePrice / item.FullPrice;
                bargainProfit += item.FullPrice * GetBestBargainProfit(resaleFraction, attempt: 0);
            }

            foreach (var profit in GetMarketProfits(botDeals, player, now.AddDays(day)))
                marketProfit += profit;
        }

        return new(player.Status.level, GetDailyAverage(fullPriceProfit), GetDailyAverage(bargainProfit), GetDailyAverage(marketProfit));

        // in profits of average auctions
        double GetDailyAverage(double profit) => profit / DayCount / Settings.GetAuctionProfit(player.Status.level);
    }

    /// <summary>Creates the offer of a flea market stall. Returns its price and what the pawnshop pays for the item; null if the stall sells no single
    /// item.</summary>
    static (double FullPrice, double ResalePrice)? CreateStallItem(FleaMarketOfferRules stallRules, Player player, int stallNumber, DateTime now)
    {
        var emptyMarket = new FleaMarketBuildingState();
        var stall = new FleaMarketSlotData { slotNumber = stallNumber };
        stallRules.ReplaceStallOffer(emptyMarket, stall, player, now);
        var goods = stall.offer;
        if (goods is not { Length: 1 } || goods[0].bargainType != EnumType.ITEM)
            return null;

        var items = Settings.Get<DatabaseItemsScriptable>();
        var stallSettings = Settings.Get<SettingsFleaMarketScriptable>().Data;

        // the seller gives the item, so it isn't in the player's inventory
        var fullPrice = stall.CalculateBargainValue(goods, stallSettings, items, giverInventory: null);
        var resalePrice = PawnshopPriceFactor * items.GetItemById(goods[0].bargainSubType)!.Data.price;
        return (fullPrice, resalePrice);
    }

    /// <summary>Returns the expected profit of the best offers from this attempt on, as a fraction of the full price. The stall's owner accepts a higher offer
    /// with a higher probability.</summary>
    /// <param name="resaleFraction">What the player gets for the item afterwards, as a fraction of the full price.</param>
    static double GetBestBargainProfit(double resaleFraction, int attempt)
    {
        var attempts = Settings.Get<SettingsFleaMarketScriptable>().Data.bargainAcceptance;
        if (attempt == attempts.Length)
            return 0;

        // the probability rises from 0 % for the lowest offer to 100 % for the full price
        var lowestOffer = attempts[attempt].rejectionPerc;
        var laterProfit = GetBestBargainProfit(resaleFraction, attempt + 1);
        return Enumerable.Range(0, 101).Max(percent =>
        {
            var offer = lowestOffer + (1 - lowestOffer) * percent / 100;
            var probability = percent / 100.0;
            return probability * (resaleFraction - offer) + (1 - probability) * laterProfit;
        });
    }

    /// <summary>
    /// Returns the profit from each item that other traders sell on the market on one day. The player sells it either at the pawnshop, after an appraisal, or
    /// to a trader who is looking for such an item.
    /// </summary>
    static IEnumerable<double> GetMarketProfits(BotMarketDealFactory botDeals, Player player, DateTime time)
    {
        var buyingTraders = botDeals.GetOpenDeals(player, TypeNegotiation.REQUISITION, time);
        var buyingPrices = buyingTraders.ToLookup(static deal => deal.itemData!.itemConfigId, static deal => deal.negotiationValue!.price);

        var sellingTraders = botDeals.GetOpenDeals(player, TypeNegotiation.OFFER, time);
        var visibleCount = Settings.Get<SettingsGlobalMarketScriptable>().Data.listSize;
        foreach (var deal in sellingTraders.Take(visibleCount))
        {
            var item = deal.itemData!;
            var pawnshopPrice = PawnshopPriceFactor * WorkshopEconomy.GetAppraisedPrice(Settings, item);
            var highestTraderPrice = buyingPrices[item.itemConfigId].DefaultIfEmpty().Max();
            var resalePrice = Math.Max(pawnshopPrice, highestTraderPrice);
            yield return Math.Max(0, resalePrice - deal.negotiationValue!.price);
        }
    }

    /// <summary>What a patient player gets for an item at the pawnshop, as a fraction of its value.</summary>
    static double PawnshopPriceFactor => PawnshopEconomy.GetPriceFactor(Settings.Get<SettingsPawnshopScriptable>().Data, BuyerCount);

    static object SendRequest(FeatureEndpoints endpoints, Player player, EndpointType endpoint, object body, DateTime now)
    {
        var operation = endpoints.Operations.First(operation => operation.Path == EndpointPaths.GetPath(endpoint));
        var bodyBytes = Encoding.UTF8.GetBytes(GameJson.Serialize(body));
        return operation.Handler(player, new ApiRequest(new HeaderDictionary(), bodyBytes, now));
    }

    /// <summary>Swaps many items of one rarity with the scout's help. Returns the value of the received items, in percent of the given ones.</summary>
    static double GetSwapReturnPercent(Player player, DateTime now, Rarity rarity)
    {
        var itemTypes = Settings.Get<DatabaseItemsScriptable>().items.Select(static itemType => itemType.Data)
            .Where(itemType => itemType is { itemType: ItemType.NORMAL, isRelicItem: false } && itemType.rarity == rarity && itemType.IsTradable())
            .ToArray();
        var scout = new ScoutEndpoints(Settings);
        var givenValue = 0.0;
        var receivedValue = 0.0;
        for (var swap = 0; swap < SwapCount; swap++)
        {
            var givenItem = ItemFactory.InitializeNewItem(new() { itemConfigId = itemTypes[swap % itemTypes.Length].id }, Settings, now);
            givenValue += givenItem.price;
            var receivedItem = SwapItem(scout, player, givenItem, now);
            receivedValue += WorkshopEconomy.GetAppraisedPrice(Settings, receivedItem);

            // each swap begins with the same items in the storage
            player.RemoveItem(receivedItem.playerItemId);
        }

        return 100 * receivedValue / givenValue;
    }

    /// <summary>Gives an item to the scout, and returns the one that the player gets for it.</summary>
    static RuntimeItemData SwapItem(ScoutEndpoints scout, Player player, RuntimeItemData givenItem, DateTime now)
    {
        player.AddNewItem(givenItem, now);
        SendRequest(scout, player, EndpointType.PostScoutStartExchange, new StartItemExchangeRequest { playerItemId = givenItem.playerItemId }, now);
        var returnTime = player.Get<RuntimeScoutData>().playerExchangeRequest!.dueDateTime!.Value;
        SendRequest(scout, player, EndpointType.PostScoutFinishExchange, new { }, returnTime);
        return player.Inventory.itemsData[^1];
    }

    /// <summary>Returns how many auctions it takes on average to find a missing collection item with the scout's help, for the slowest collection.</summary>
    static double CountAuctionsToLastItem(Player player, DateTime now)
    {
        var level = player.Status.level;
        var pins = Settings.Get<SettingsMapGameplayPinsScriptable>().Data;
        var lotFactory = new AuctionLotFactory(Settings);
        var random = new Random(5);
        var highestAverage = 0.0;
        foreach (var collection in Settings.Get<SettingsCollectionsScriptable>().Data.collections)
        {
            var pin = pins.FindScoutSearchPin(ScoutType.COLLECTION, collection.collectionId);
            if (pin is null)
                continue;

            List<int> auctionCounts = [];
            foreach (var slot in collection.slotsData.Where(slot => pin.CanContainItem(slot.itemConfigId, level)))
                for (var search = 0; search < SearchesPerItem; search++)
                    auctionCounts.Add(CountAuctionsToItem(lotFactory, pin.auctionsData[0].auction!, slot.itemConfigId, level, random, now));

            if (auctionCounts.Count > 0)
                highestAverage = Math.Max(highestAverage, auctionCounts.Average());
        }

        return highestAverage;
    }

    /// <summary>Returns how many auctions a sensible bidder plays until winning the item. The scout ensures that each auction contains it.</summary>
    static int CountAuctionsToItem(
        AuctionLotFactory lotFactory, SettingsAuctionData auction, string itemConfigId, int level, Random random, DateTime now)
    {
        var bidder = new SimulatedBidder(Settings);
        for (var auctionCount = 1; ; auctionCount++)
        {
            var lot = lotFactory.CreateLot(auction, level, random, now);
            lotFactory.EnsureLotContainsOneOf(lot, [itemConfigId], random, now);
            var prices = bidder.BidOnUnits(lot, lot.AverageItemPrice, random);
            if (lot.GetWonUnits(prices).Any(unit => unit.items.Exists(item => item.itemConfigId == itemConfigId)))
                return auctionCount;
        }
    }

    /// <param name="FullPriceProfit">The daily profit from buying at the full price and selling again, measured in profits of average auctions.</param>
    /// <param name="BargainProfit">The same profit, for a player who always makes the best possible offer when bargaining.</param>
    /// <param name="MarketProfit">The daily profit from buying items on the market and selling them again.</param>
    sealed record TradingResult(int Level, double FullPriceProfit, double BargainProfit, double MarketProfit);
}

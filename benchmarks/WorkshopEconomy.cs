namespace Bench;

/// <summary>Calculates how much workshops add to the value of items, and whether that is worth the cost.</summary>
static class WorkshopEconomy
{
    /// <summary>The value of one tool in coins.</summary>
    const int ToolValue = 14;
    const int LotCount = 400, FirstLevel = 5, LastFirstLevel = 8;

    static readonly Lazy<Settings> settings = new(static () =>
    {
        var read = new Settings(Path.Combine(AppContext.BaseDirectory, "content"));
        read.LoadAll();
        PrintRarities(read);
        return read;
    });

    static T GetSettings<T>() where T : ISettingsPart => settings.Value.Get<T>();

    static IEnumerable<ItemData> ItemTypes =>
        GetSettings<DatabaseItemsScriptable>().items.Select(static kind => kind.Data).Where(static kind => kind is { rarity: >= 0, price: > 0 });

    static FrameItemData[] Frames => GetSettings<SettingsFrameItemsConfigScriptable>().Data.frameItems;

    public static IEnumerable<Figure> All =>
    [
        new("economy", "item types that aren't worth cleaning", "kinds", 0,
            static () => ItemTypes.Count(static kind => GetCleaningProfit(settings.Value, kind) <= 0)),
        new("economy", "item types from UNCOMMON on that aren't worth repairing for coins", "kinds", 0,
            static () => ItemTypes.Count(static kind => kind.rarity >= Rarity.UNCOMMON && GetRepairProfit(settings.Value, kind, "coins") <= 0)),
        new("economy", "item types from RARE on that aren't worth repairing for free", "kinds", 0,
            static () => ItemTypes.Count(static kind => kind.rarity >= Rarity.RARE && GetRepairProfit(settings.Value, kind, "basic") <= 0)),
        new("economy", "item types from EPIC on for which an ad is no better than coins", "kinds", 0, static () =>
            ItemTypes.Count(static kind => kind.rarity >= Rarity.EPIC
                && GetRepairProfit(settings.Value, kind, "ad") <= GetRepairProfit(settings.Value, kind, "coins"))),
        new("economy", "value added by an appraisal: distance from 17, 31 and 45 %", "%", 1,
            static () => new[] { (Rarity.RARE, 17), (Rarity.EPIC, 31), (Rarity.LEGENDARY, 45) }
                .Max(static goal => Math.Abs(100 * GetAppraisalGain(settings.Value, goal.Item1) - goal.Item2))),
        new("economy", "vehicle's price: distance from 1.5 to 2 × its cost", "%", 0,
            static () => Frames.Max(static frame => GetDistancePercent(GetPrice(frame.newItemId) / GetVehicleCost(settings.Value, frame)))),
        new("economy", "golden vehicle's price: distance from 1.5 to 2 × the normal one's", "%", 0,
            static () => Frames.Where(static frame => frame.goldItemId is { Length: > 0 })
            .Max(static frame => GetDistancePercent(GetPrice(frame.goldItemId!) / GetPrice(frame.newItemId)))),
        new("economy", "parts of a dismantled frame: missing to half of its price", "%", 0,
            static () => Math.Max(0, 50 - 100 * Frames.Min(static frame => GetDismantledPartsValue(frame) / GetPrice(frame.id)))),
        new("economy", "auctions of levels 5 to 8 with items to appraise: missing to 1/3", "%", 0,
            static () => Math.Max(0, 100 / 3.0 - GetAppraisableLotPercent())),
        new("economy", "profit added by cleaning and repairing: missing to 10 %", "%", 0, static () => Math.Max(0, 10 - GetWorkshopProfitPercent())),
    ];

    static double GetDistancePercent(double factor) => 100 * Math.Max(0, Math.Max(1.5 - factor, factor - 2));

    static double GetPrice(string itemConfigId) => GetSettings<DatabaseItemsScriptable>().GetItemById(itemConfigId)!.Data.price;

    static double GetPriceInState(Settings settings, ItemData itemData, ItemState state) =>
        ItemValueCalculator.CalcPriceItem(itemData, state, ItemValueCalculator.GetAppraisalStatusItem(itemData), settings.Economy);

    static double GetCleaningProfit(Settings settings, ItemData itemData) =>
        itemData.price - GetPriceInState(settings, itemData, ItemState.DIRTY) - settings.Get<SettingsCleaningScriptable>().Data
            .GetPriceToCleaningItem(new() { itemConfig = GetItemSettings(itemData, settings) });

    static SettingsItemScriptable GetItemSettings(ItemData itemData, Settings settings) => settings.Get<DatabaseItemsScriptable>().GetItemById(itemData.id)!;

    /// <summary>Returns the average profit from repairing an item. If the repair fails, the item is lost.</summary>
    static double GetRepairProfit(Settings settings, ItemData itemData, string successRateId)
    {
        var rules = settings.Get<SettingsRepairShopScriptable>().Data;
        var rate = rules.GetSuccessRate(successRateId)!;
        var found = GetPriceInState(settings, itemData, ItemState.BROKEN);
        var coins = rate.costSubType == CurrencyType.SC
            ? rate.GetPrice(new() { itemConfig = GetItemSettings(itemData, settings), price = (int)found, state = ItemState.BROKEN }) : 0;
        return rate.value * itemData.price - found - coins - ToolValue * rules.GetRepairMaterialCostByRarity(itemData.rarity);
    }

    /// <summary>Returns the average value of an item after an appraisal; its price if it can't be appraised.</summary>
    public static double GetAppraisedPrice(Settings settings, RuntimeItemData item) =>
        item.GetAppraisalStatus(settings.Economy) == AppraisalStatus.UNAPPRAISED
            ? (1 + GetAppraisalGain(settings, item.itemConfig!.Data.rarity)) * item.price
            : item.price;

    static double GetAppraisalGain(Settings settings, Rarity rarity)
    {
        var multipliers = settings.Economy.appraisalSCMultipliers;
        return settings.Get<SettingsCollegeScriptable>().Data.resultChances.Sum(one => one.Value * multipliers.GetMultiplierValue(rarity, one.Key))
            / multipliers.GetMultiplierValue(rarity, AppraisalStatus.UNAPPRAISED) - 1;
    }

    /// <summary>
    /// Returns the cost of a vehicle in coins. The vehicle's frame counts with its full price. The parts count with the average condition in which barns
    /// contain them.
    /// </summary>
    static double GetVehicleCost(Settings settings, FrameItemData frame) =>
        GetPrice(frame.id) + frame.parts.Sum(static part => part.amount * GetPrice(part.itemConfigId)) * GetConditionFactor(settings)
        + GetAssemblyCost(settings);

    static double GetConditionFactor(Settings settings)
    {
        var states = settings.Get<DatabaseAuctionsScriptable>().GetAuctionById("barn_find_1")!.itemState;
        return Enum.GetValues<ItemState>().Sum(state => states.GetStateProbability(state) * (1 - settings.Economy.GetPriceMultiplierByItemState(state)))
            / Enum.GetValues<ItemState>().Sum(states.GetStateProbability);
    }

    /// <summary>Returns the value of a finished vehicle minus the cost of everything that it needs.</summary>
    public static double GetVehicleProfit(string frameId) =>
        Array.Find(Frames, frame => frame.id == frameId) is { } frame ? GetPrice(frame.newItemId) - GetVehicleCost(settings.Value, frame) : 0;

    /// <summary>Returns the cost of starting to build a vehicle, in coins.</summary>
    static double GetAssemblyCost(Settings settings) =>
        settings.Get<SettingsAssembleScriptable>().Data.finalCost
            .Sum(static cost => cost.currencySubType == CurrencyType.SC ? cost.price : cost.price * ToolValue);

    /// <summary>Returns the average value of the parts that a player gets from a dismantled vehicle frame.</summary>
    static double GetDismantledPartsValue(FrameItemData frame) =>
        (frame.minParts + frame.maxParts) / 2.0 * frame.parts.Sum(static part => part.amount * GetPrice(part.itemConfigId))
        / frame.GetTotalAmountOfNecessaryParts();

    /// <summary>Returns how much cleaning and repairing adds to the profit of a sensible player on the coast, in percent.</summary>
    static double GetWorkshopProfitPercent()
    {
        var allSettings = settings.Value;
        var lotFactory = new AuctionLotFactory(allSettings);
        var bidder = new SimulatedBidder(allSettings);
        var lowestPercent = double.MaxValue;
        foreach (var auction in GetSettings<DatabaseAuctionsScriptable>().auctions
            .Where(static one => one.gameplayType == GameplayType.CLASSIC && one.IsOnCoastRoad && one.GetLevel() >= FirstLevel))
        {
            var random = new Random(12);
            var createdLots = Enumerable.Range(0, LotCount)
                .Select(_ => lotFactory.CreateLot(auction, auction.GetLevel(), random, DateTime.UnixEpoch)).ToArray();
            var average = createdLots.SelectMany(static lot => lot.units).SelectMany(static unit => unit.items).Average(static item => item.price);
            var earned = 0.0;
            var added = 0.0;
            foreach (var lot in createdLots)
            {
                var prices = bidder.BidOnUnits(lot, average, int.MaxValue, random);
                for (var index = 0; index < prices.Length; index++)
                    if (prices[index] > 0)
                    {
                        earned += lot.units[index].items.Sum(static item => item.price) - prices[index];
                        added += lot.units[index].items.Sum(item => GetWorkshopProfit(allSettings, item));
                    }
            }

            Console.WriteLine($"{auction.id,-28} workshops add {100 * added / earned:0} % to the gain");
            lowestPercent = Math.Min(lowestPercent, 100 * added / earned);
        }

        return lowestPercent;
    }

    static double GetAppraisableLotPercent()
    {
        var lotFactory = new AuctionLotFactory(settings.Value);
        var random = new Random(13);
        var economy = settings.Value.Economy;
        var lowestPercent = double.MaxValue;
        foreach (var auction in GetSettings<DatabaseAuctionsScriptable>().auctions
            .Where(static one => one.IsOnCoastRoad && one.GetLevel() is >= FirstLevel and <= LastFirstLevel))
        {
            var percent = 100.0 * Enumerable.Range(0, LotCount).Count(_ => lotFactory.CreateLot(auction, auction.GetLevel(), random, DateTime.UnixEpoch).units
                .Any(unit => unit.items.Exists(item => item.GetAppraisalStatus(economy) == AppraisalStatus.UNAPPRAISED))) / LotCount;
            Console.WriteLine($"{auction.id,-28} {percent:0} % of the auctions contain items to appraise");
            lowestPercent = Math.Min(lowestPercent, percent);
        }

        return lowestPercent;
    }

    static double GetWorkshopProfit(Settings settings, RuntimeItemData item)
    {
        var itemData = settings.Get<DatabaseItemsScriptable>().GetItemById(item.itemConfigId)!.Data;
        return item.state switch
        {
            ItemState.DIRTY => Math.Max(0, GetCleaningProfit(settings, itemData)),
            ItemState.BROKEN => Math.Max(0, Math.Max(GetRepairProfit(settings, itemData, "coins"), GetRepairProfit(settings, itemData, "basic"))),
            _ => 0,
        };
    }

    static void PrintRarities(Settings settings)
    {
        Console.WriteLine($"{"workshop",-14} {"rarity",-10} {"found",7} {"after",7} {"cost",6} {"minutes",8} {"a place earns in an hour",26}");
        var cleaning = settings.Get<SettingsCleaningScriptable>().Data;
        var repair = settings.Get<SettingsRepairShopScriptable>().Data;
        var college = settings.Get<SettingsCollegeScriptable>().Data;
        var scrap = settings.Get<SettingsDismantleScriptable>().Data.itemTab;
        foreach (var kinds in settings.Get<DatabaseItemsScriptable>().items
            .Where(static kind => kind.Data is { rarity: >= 0, price: > 0 })
            .GroupBy(static kind => kind.Data.rarity)
            .OrderBy(static group => group.Key))
        {
            var item = new RuntimeItemData { itemConfig = kinds.First(), itemConfigId = kinds.First().Data.id };
            var price = kinds.Average(static kind => kind.Data.price);

            double Found(ItemState state) => kinds.Average(kind => GetPriceInState(settings, kind.Data, state));

            Print("laundry", Found(ItemState.DIRTY), price,
                kinds.Average(kind => price - Found(ItemState.DIRTY) - GetCleaningProfit(settings, kind.Data)),
                cleaning.GetCleaningTimeByRarity(kinds.Key) / 60);
            foreach (var chance in (string[])["basic", "coins"])
            {
                var gain = kinds.Average(kind => GetRepairProfit(settings, kind.Data, chance));
                var after = repair.GetSuccessRate(chance)!.value * price;
                Print($"repair {chance}", Found(ItemState.BROKEN), after, after - Found(ItemState.BROKEN) - gain,
                    repair.GetRepairTimeByRarity(kinds.Key, 1).TotalMinutes);
            }

            if (kinds.Key >= Rarity.RARE)
                Print("college", price, price * (1 + GetAppraisalGain(settings, kinds.Key)), 0, college.GetAppraisalTime(kinds.Key, 1).TotalMinutes);
            Print("scrapyard", price, ToolValue * scrap.GetMaterialsByItemData(item), 0, scrap.GetTimeByItemData(item).TotalMinutes);

            void Print(string workshop, double found, double after, double cost, double minutes) =>
                Console.WriteLine(
                    $"{workshop,-14} {kinds.Key,-10} {found,7:0} {after,7:0} {cost,6:0} {minutes,8:0.#} {60 / minutes * (after - found - cost),26:0}");
        }

        foreach (var frame in settings.Get<SettingsFrameItemsConfigScriptable>().Data.frameItems)
        {
            double Of(string kind) => settings.Get<DatabaseItemsScriptable>().GetItemById(kind)!.Data.price;

            var parts = frame.parts.Sum(part => part.amount * Of(part.itemConfigId));
            var count = frame.GetTotalAmountOfNecessaryParts();
            var start = GetAssemblyCost(settings);
            var hours = settings.Get<SettingsAssembleScriptable>().Data.GetAssembleTimer(count);
            Console.WriteLine($"{frame.id,-22} frame {Of(frame.id),6} parts {parts,6} vehicle {Of(frame.newItemId),6} golden {(frame.goldItemId is { Length: > 0 } gold ? Of(gold) : 0),6} dismantled {(frame.minParts + frame.maxParts) / 2.0 * parts / count,6:0}"
                + $" start {start,5} minutes {hours * 60,4} a place earns in an hour {(Of(frame.newItemId) - Of(frame.id) - parts - start) / hours,6:0}");
        }
    }
}

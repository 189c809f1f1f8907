namespace Bench;

/// <summary>Calculates how much workshops add to the value of items, and whether that is worth the cost.</summary>
static class WorkshopEconomy
{
    /// <summary>The value of one tool in coins.</summary>
    const int ToolValue = 14;
    const int LotCount = 400;

    /// <summary>The ways of repairing an item. If the player pays coins or watches an ad, the repair succeeds more often.</summary>
    const string FreeRepair = "basic", PaidRepair = "coins", RepairWithAd = "ad";

    /// <summary>The levels at which players begin to use workshops.</summary>
    const int FirstWorkshopLevel = 5, LastBeginnerLevel = 8;

    static readonly Lazy<Settings> settings = new(static () =>
    {
        var settings = BenchmarkSettings.ReadSettings();
        PrintWorkshops(settings);
        PrintVehicles(settings);
        return settings;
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
            static () => ItemTypes.Count(static kind => kind.rarity >= Rarity.UNCOMMON && GetRepairProfit(settings.Value, kind, PaidRepair) <= 0)),
        new("economy", "item types from RARE on that aren't worth repairing for free", "kinds", 0,
            static () => ItemTypes.Count(static kind => kind.rarity >= Rarity.RARE && GetRepairProfit(settings.Value, kind, FreeRepair) <= 0)),
        new("economy", "item types from EPIC on for which an ad is no better than coins", "kinds", 0, static () =>
            ItemTypes.Count(static kind => kind.rarity >= Rarity.EPIC
                && GetRepairProfit(settings.Value, kind, RepairWithAd) <= GetRepairProfit(settings.Value, kind, PaidRepair))),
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

    static double GetCleaningProfit(Settings settings, ItemData itemData)
    {
        var cleaningPrice = settings.Get<SettingsCleaningScriptable>().Data
            .GetPriceToCleaningItem(new() { itemConfig = GetItemSettings(itemData, settings) });
        return itemData.price - GetPriceInState(settings, itemData, ItemState.DIRTY) - cleaningPrice;
    }

    static SettingsItemScriptable GetItemSettings(ItemData itemData, Settings settings) => settings.Get<DatabaseItemsScriptable>().GetItemById(itemData.id)!;

    /// <summary>Returns the average profit from repairing an item. If the repair fails, the item is lost.</summary>
    /// <param name="repairKind">The id of the probability of success that the player chooses.</param>
    static double GetRepairProfit(Settings settings, ItemData itemData, string repairKind)
    {
        var rules = settings.Get<SettingsRepairShopScriptable>().Data;
        var successRate = rules.FindSuccessRate(repairKind)!;
        var brokenPrice = GetPriceInState(settings, itemData, ItemState.BROKEN);
        var brokenItem = new RuntimeItemData { itemConfig = GetItemSettings(itemData, settings), price = (int)brokenPrice, state = ItemState.BROKEN };

        var averageRepairedPrice = successRate.value * itemData.price;
        var coins = successRate.costSubType == CurrencyType.SC ? successRate.GetPrice(brokenItem) : 0;
        var toolCost = ToolValue * rules.GetRepairMaterialCostByRarity(itemData.rarity);
        return averageRepairedPrice - brokenPrice - coins - toolCost;
    }

    /// <summary>Returns the average value of an item after an appraisal; its price if it can't be appraised.</summary>
    public static double GetAppraisedPrice(Settings settings, RuntimeItemData item) =>
        item.GetAppraisalStatus(settings.Economy) == AppraisalStatus.UNAPPRAISED
            ? (1 + GetAppraisalGain(settings, item.itemConfig!.Data.rarity)) * item.price
            : item.price;

    /// <summary>Returns the value that an appraisal adds to an item on average, as a fraction of the item's price.</summary>
    static double GetAppraisalGain(Settings settings, Rarity rarity)
    {
        var multipliers = settings.Economy.appraisalSCMultipliers;
        var resultChances = settings.Get<SettingsCollegeScriptable>().Data.resultChances;
        var averageMultiplier = resultChances.Sum(result => result.Value * multipliers.GetMultiplierValue(rarity, result.Key));
        return averageMultiplier / multipliers.GetMultiplierValue(rarity, AppraisalStatus.UNAPPRAISED) - 1;
    }

    /// <summary>
    /// Returns the cost of a vehicle in coins. The vehicle's frame counts with its full price. The parts count with the average condition in which barns
    /// contain them.
    /// </summary>
    static double GetVehicleCost(Settings settings, FrameItemData frame) =>
        GetPrice(frame.id) + frame.parts.Sum(static part => part.amount * GetPrice(part.itemConfigId)) * GetConditionFactor(settings)
        + GetAssemblyCost(settings);

    /// <summary>Returns the average price of an item from a barn, as a fraction of its price in normal condition.</summary>
    static double GetConditionFactor(Settings settings)
    {
        var probabilities = settings.Get<DatabaseAuctionsScriptable>().GetAuctionById("barn_find_1")!.itemState;
        var states = Enum.GetValues<ItemState>();
        return states.Sum(state => probabilities.GetStateProbability(state) * (1 - settings.Economy.GetPriceMultiplierByItemState(state)))
            / states.Sum(probabilities.GetStateProbability);
    }

    /// <summary>Returns the value of a finished vehicle minus the cost of everything that it needs; 0 for items that aren't vehicle frames.</summary>
    public static double GetVehicleProfit(string frameId)
    {
        var frame = Array.Find(Frames, frame => frame.id == frameId);
        return frame is null ? 0 : GetPrice(frame.newItemId) - GetVehicleCost(settings.Value, frame);
    }

    /// <summary>Returns the cost of starting to build a vehicle, in coins.</summary>
    static double GetAssemblyCost(Settings settings) =>
        settings.Get<SettingsAssembleScriptable>().Data.finalCost
            .Sum(static cost => cost.currencySubType == CurrencyType.SC ? cost.price : cost.price * ToolValue);

    /// <summary>Returns the average value of the parts that a player gets from a dismantled vehicle frame.</summary>
    static double GetDismantledPartsValue(FrameItemData frame)
    {
        var priceOfAllParts = frame.parts.Sum(static part => part.amount * GetPrice(part.itemConfigId));
        return GetAverageDismantledParts(frame) * priceOfAllParts / frame.GetTotalAmountOfNecessaryParts();
    }

    /// <summary>Returns how many vehicle parts a player gets on average by dismantling a frame.</summary>
    static double GetAverageDismantledParts(FrameItemData frame) => (frame.minParts + frame.maxParts) / 2.0;

    /// <summary>Returns how much cleaning and repairing adds to the profit of a sensible player on the coast, in percent. Counts the auction to which it adds
    /// least.</summary>
    static double GetWorkshopProfitPercent()
    {
        var lowestPercent = double.MaxValue;
        foreach (var auction in GetSettings<DatabaseAuctionsScriptable>().auctions)
        {
            if (auction.gameplayType != GameplayType.CLASSIC || !auction.IsOnMainTrail || auction.GetLevel() < FirstWorkshopLevel)
                continue;

            var percent = GetWorkshopProfitPercent(settings.Value, auction);
            Console.WriteLine($"{auction.id,-28} workshops add {percent:0} % to the gain");
            lowestPercent = Math.Min(lowestPercent, percent);
        }

        return lowestPercent;
    }

    static double GetWorkshopProfitPercent(Settings settings, SettingsAuctionData auction)
    {
        var random = new Random(12);
        var lots = new AuctionLotFactory(settings).CreateLots(LotCount, auction, auction.GetLevel(), random);
        var averageItemPrice = lots.AverageItemPrice;
        var bidder = new SimulatedBidder(settings);
        var auctionProfit = 0.0;
        var workshopProfit = 0.0;
        foreach (var lot in lots)
        {
            var prices = bidder.BidOnUnits(lot, averageItemPrice, random);
            auctionProfit += AuctionEconomy.GetProfit(lot, prices);
            foreach (var unit in lot.GetWonUnits(prices))
                workshopProfit += unit.items.Sum(item => GetWorkshopProfit(settings, item));
        }

        return 100 * workshopProfit / auctionProfit;
    }

    /// <summary>Returns the percentage of auctions with items that can be appraised, for the auction on the coast with the fewest. Counts only the first levels
    /// at which players can appraise items.</summary>
    static double GetAppraisableLotPercent()
    {
        var lotFactory = new AuctionLotFactory(settings.Value);
        var random = new Random(13);
        var lowestPercent = double.MaxValue;
        foreach (var auction in GetSettings<DatabaseAuctionsScriptable>().auctions)
        {
            if (!auction.IsOnMainTrail || auction.GetLevel() is < FirstWorkshopLevel or > LastBeginnerLevel)
                continue;

            var lots = lotFactory.CreateLots(LotCount, auction, auction.GetLevel(), random);
            var percent = 100.0 * lots.Count(static lot => lot.Items.Any(CanBeAppraised)) / LotCount;
            Console.WriteLine($"{auction.id,-28} {percent:0} % of the auctions contain items to appraise");
            lowestPercent = Math.Min(lowestPercent, percent);
        }

        return lowestPercent;
    }

    static bool CanBeAppraised(RuntimeItemData item) => item.GetAppraisalStatus(settings.Value.Economy) == AppraisalStatus.UNAPPRAISED;

    /// <summary>Returns the profit from cleaning or repairing an item; 0 if this isn't worth the cost.</summary>
    static double GetWorkshopProfit(Settings settings, RuntimeItemData item)
    {
        var itemData = settings.Get<DatabaseItemsScriptable>().GetItemById(item.itemConfigId)!.Data;
        var profit = item.state switch
        {
            ItemState.DIRTY => GetCleaningProfit(settings, itemData),
            ItemState.BROKEN => Math.Max(GetRepairProfit(settings, itemData, PaidRepair), GetRepairProfit(settings, itemData, FreeRepair)),
            _ => 0,
        };
        return Math.Max(0, profit);
    }

    /// <summary>Prints what each workshop earns with items of each rarity.</summary>
    static void PrintWorkshops(Settings settings)
    {
        Console.WriteLine($"{"workshop",-14} {"rarity",-10} {"found",7} {"after",7} {"cost",6} {"minutes",8} {"a place earns in an hour",26}");
        var itemTypesByRarity = settings.Get<DatabaseItemsScriptable>().items
            .Where(static itemType => itemType.Data is { rarity: >= 0, price: > 0 })
            .GroupBy(static itemType => itemType.Data.rarity)
            .OrderBy(static group => group.Key);
        foreach (var itemTypes in itemTypesByRarity)
        {
            var rarity = itemTypes.Key;
            var price = itemTypes.Average(static itemType => itemType.Data.price);
            PrintLaundry(settings, rarity, itemTypes, price);
            PrintRepairs(settings, rarity, itemTypes, price);

            // items of lower rarities can't be appraised
            if (rarity >= Rarity.RARE)
                PrintCollege(settings, rarity, price);
            PrintScrapyard(settings, rarity, itemTypes.First(), price);
        }
    }

    static void PrintLaundry(Settings settings, Rarity rarity, IEnumerable<SettingsItemScriptable> itemTypes, double price)
    {
        var dirtyPrice = itemTypes.Average(itemType => GetPriceInState(settings, itemType.Data, ItemState.DIRTY));
        var cost = itemTypes.Average(itemType => price - dirtyPrice - GetCleaningProfit(settings, itemType.Data));
        var minutes = settings.Get<SettingsCleaningScriptable>().Data.GetCleaningTimeByRarity(rarity) / 60;
        PrintWorkshop("laundry", rarity, dirtyPrice, price, cost, minutes);
    }

    static void PrintRepairs(Settings settings, Rarity rarity, IEnumerable<SettingsItemScriptable> itemTypes, double price)
    {
        var rules = settings.Get<SettingsRepairShopScriptable>().Data;
        var brokenPrice = itemTypes.Average(itemType => GetPriceInState(settings, itemType.Data, ItemState.BROKEN));
        var minutes = rules.GetRepairTimeByRarity(rarity, benefitTime: 1).TotalMinutes;
        foreach (var repairKind in (string[])[FreeRepair, PaidRepair])
        {
            // the profit already takes the cost into account
            var profit = itemTypes.Average(itemType => GetRepairProfit(settings, itemType.Data, repairKind));
            var averageRepairedPrice = rules.FindSuccessRate(repairKind)!.value * price;
            var cost = averageRepairedPrice - brokenPrice - profit;
            PrintWorkshop($"repair {repairKind}", rarity, brokenPrice, averageRepairedPrice, cost, minutes);
        }
    }

    static void PrintCollege(Settings settings, Rarity rarity, double price)
    {
        var appraisedPrice = price * (1 + GetAppraisalGain(settings, rarity));
        var minutes = settings.Get<SettingsCollegeScriptable>().Data.GetAppraisalTime(rarity, timeBenefit: 1).TotalMinutes;
        PrintWorkshop("college", rarity, price, appraisedPrice, cost: 0, minutes);
    }

    /// <param name="itemType">Any item of this rarity. All of them contain the same amount of materials.</param>
    static void PrintScrapyard(Settings settings, Rarity rarity, SettingsItemScriptable itemType, double price)
    {
        var rules = settings.Get<SettingsDismantleScriptable>().Data.itemTab;
        var item = new RuntimeItemData { itemConfig = itemType, itemConfigId = itemType.Data.id };
        var materialsValue = ToolValue * rules.GetMaterialsByItemData(item);
        PrintWorkshop("scrapyard", rarity, price, materialsValue, cost: 0, rules.GetTimeByItemData(item).TotalMinutes);
    }

    static void PrintWorkshop(string workshop, Rarity rarity, double priceBefore, double priceAfter, double cost, double minutes)
    {
        var profitPerHour = 60 / minutes * (priceAfter - priceBefore - cost);
        Console.WriteLine($"{workshop,-14} {rarity,-10} {priceBefore,7:0} {priceAfter,7:0} {cost,6:0} {minutes,8:0.#} {profitPerHour,26:0}");
    }

    static void PrintVehicles(Settings settings)
    {
        foreach (var frame in settings.Get<SettingsFrameItemsConfigScriptable>().Data.frameItems)
            PrintVehicle(settings, frame);
    }

    /// <summary>Prints the prices of a vehicle and its parts, and how much a player earns in an hour by building it.</summary>
    static void PrintVehicle(Settings settings, FrameItemData frame)
    {
        var framePrice = GetPrice(frame.id);
        var partsPrice = frame.parts.Sum(part => part.amount * GetPrice(part.itemConfigId));
        var vehiclePrice = GetPrice(frame.newItemId);
        var goldenPrice = string.IsNullOrEmpty(frame.goldItemId) ? 0 : GetPrice(frame.goldItemId);
        var partCount = frame.GetTotalAmountOfNecessaryParts();
        var dismantledPartsPrice = GetAverageDismantledParts(frame) * partsPrice / partCount;

        var startCost = GetAssemblyCost(settings);
        var hours = settings.Get<SettingsAssembleScriptable>().Data.GetAssembleTimer(partCount);
        var profitPerHour = (vehiclePrice - framePrice - partsPrice - startCost) / hours;
        Console.WriteLine($"{frame.id,-22} frame {framePrice,6} parts {partsPrice,6} vehicle {vehiclePrice,6} golden {goldenPrice,6}"
            + $" dismantled {dismantledPartsPrice,6:0} start {startCost,5} minutes {hours * 60,4} a place earns in an hour {profitPerHour,6:0}");

        double GetPrice(string itemConfigId) => settings.Get<DatabaseItemsScriptable>().GetItemById(itemConfigId)!.Data.price;
    }
}

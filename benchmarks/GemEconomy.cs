namespace Bench;

/// <summary>Compares how many coins a gem is worth in each way to spend it. Energy may be worth more, because the player still has to win auctions with
/// it.</summary>
static class GemEconomy
{
    const int LotCount = 300;

    static readonly int[] levels = [5, 10, 15, 20, 25, 30, 35, 40, 45, 50, 55, 60];

    static Settings Settings => BenchmarkSettings.Settings;

    public static IEnumerable<Figure> All =>
    [
        new("economy", "highest value of a gem, in profits of average auctions", "", 0.15, static () => levels.Max(GetHighestGemValue)),
    ];

    /// <summary>Prints the value of a gem in each way to spend it, and returns the highest, measured in profits of average auctions.</summary>
    static double GetHighestGemValue(int level)
    {
        var auction = AuctionAtLevel.GetMostExpensiveOnRoad(Settings, level);
        var items = new AuctionLotFactory(Settings).CreateLots(LotCount, auction.Settings, level, new Random(19)).AllItems.ToArray();
        (string Use, double CoinsPerGem)[] uses =
        [
            ("missing coins", Settings.Economy.GetCoinsPerGem(level)),
            ("selling items left behind", GetHaulSaleValue(items)),
            ("collecting all income", GetIncomeValue(level)),
            ("a second appraisal", GetSecondAppraisalValue(items)),
            ("keeping a broken item", GetKeptItemValue(items)),
            ("a sure repair", GetSureRepairValue(items)),
        ];

        var auctionProfit = Settings.GetAuctionProfit(level);
        PrintUses(level, uses, auctionProfit);
        return uses.Max(static use => use.CoinsPerGem) / auctionProfit;
    }

    static void PrintUses(int level, (string Use, double CoinsPerGem)[] uses, double auctionProfit)
    {
        // "A" stands for the profit of an average auction
        var descriptions = uses.Select(use => $"{use.CoinsPerGem:0} ({use.CoinsPerGem / auctionProfit:0.00} A) for {use.Use}");
        Console.WriteLine($"level {level,2}: a gem is worth {string.Join(", ", descriptions)}");
    }

    /// <summary>Returns the value of a gem that raises the price of items left behind. Assumes that the player wins half of the storage units and sells all
    /// their items at once.</summary>
    static double GetHaulSaleValue(RuntimeItemData[] items)
    {
        var haul = Settings.Get<SettingsHaulScriptable>().Data;
        var wonValue = items.Sum(static item => (double)item.price) / LotCount / 2;
        return wonValue * (haul.hcProfit - haul.normalProfit) / haul.hcPrice;
    }

    /// <summary>Returns the value of a gem that increases the income of the whole city, for the highest incomes at this level.</summary>
    static double GetIncomeValue(int level) => ProgressFigures.GetAverageOfHighest(ProgressFigures.GetIncomesNearLevel(level).Select(static income =>
    {
        var range = Settings.Economy.GetCollectAllRange(income);
        return range is null ? 0 : income * (range.hcMultiplier - 1.0) / range.hcPrice;
    }));

    static double GetSecondAppraisalValue(RuntimeItemData[] items)
    {
        var unappraisedItems = items.Where(static item => item.GetAppraisalStatus(Settings.Economy) == AppraisalStatus.UNAPPRAISED);
        return GetAverage(unappraisedItems, GetSecondAppraisalGain) / Settings.Get<SettingsCollegeScriptable>().Data.rerollCostIncrement;
    }

    /// <summary>Returns the value of a gem with which the player keeps an item after a failed repair.</summary>
    static double GetKeptItemValue(RuntimeItemData[] items) =>
        GetAverage(GetBrokenItems(items), static item => item.price) / Settings.Get<SettingsRepairShopScriptable>().Data.taxToCollect;

    /// <summary>Returns the value of a gem that is paid for a repair instead of coins. The repair then succeeds more often.</summary>
    static double GetSureRepairValue(RuntimeItemData[] items)
    {
        var repair = Settings.Get<SettingsRepairShopScriptable>().Data;
        var withCoins = repair.FindSuccessRate("coins")!;
        var withGems = repair.FindSuccessRate("gems")!;
        return GetAverage(GetBrokenItems(items),
            item => (withGems.value - withCoins.value) * item.Definition.price + withCoins.GetPrice(item)) / withGems.price;
    }

    static IEnumerable<RuntimeItemData> GetBrokenItems(RuntimeItemData[] items) => items.Where(static item => item.state == ItemState.BROKEN);

    /// <summary>Returns the average gain from these items; 0 if there are none.</summary>
    static double GetAverage(IEnumerable<RuntimeItemData> items, Func<RuntimeItemData, double> getGain) =>
        items.Select(getGain).DefaultIfEmpty().Average();

    /// <summary>Returns the value that a second appraisal adds to a replica on average.</summary>
    static double GetSecondAppraisalGain(RuntimeItemData item)
    {
        var multipliers = Settings.Economy.appraisalSCMultipliers;
        var rarity = item.Definition.rarity;
        var resultChances = Settings.Get<SettingsCollegeScriptable>().Data.resultChances;
        var averageMultiplier = resultChances.Sum(result => result.Value * multipliers.GetMultiplierValue(rarity, result.Key));
        return item.Definition.price * (averageMultiplier - multipliers.GetMultiplierValue(rarity, AppraisalStatus.REPLICA));
    }
}

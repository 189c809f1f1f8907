namespace Bench;

/// <summary>
/// Compares how many coins a gem brings in each way to spend it. Energy may bring more, because the player still has to win auctions with it.
/// </summary>
static class GemEconomy
{
    const int Lots = 300;

    static readonly int[] levels = [5, 10, 15, 20, 25, 30, 35, 40, 45, 50, 55, 60];

    static Settings Settings => BenchmarkSettings.Settings;

    public static IEnumerable<Figure> All =>
    [
        new("economy", "what a gem brings at most, in average auctions", "", 0.15, static () => levels.Max(GetMost)),
    ];

    static double GetMost(int level)
    {
        var step = AuctionAtLevel.GetMainRoadStep(Settings, level);
        var (lots, chance) = (new AuctionLotFactory(Settings), new Random(19));
        RuntimeItemData[] finds = [.. Enumerable.Range(0, Lots)
            .SelectMany(_ => lots.Create(step.Auction, level, chance, DateTime.UnixEpoch).units).SelectMany(static unit => unit.items)];
        var (haul, repair, college) = (Settings.Get<SettingsHaulScriptable>().Data,
            Settings.Get<SettingsRepairShopScriptable>().Data, Settings.Get<SettingsCollegeScriptable>().Data);
        var (coins, gems) = (repair.GetSuccessRate("coins")!, repair.GetSuccessRate("gems")!);
        (string Use, double Gain)[] uses =
        [
            ("missing coins", Settings.Economy.GetScPerHc(level)),
            // half of the units are won, and all their items are sold on the spot
            ("what is left", finds.Sum(static find => (double)find.price) / Lots / 2 * (haul.hcProfit - haul.normalProfit) / haul.hcPrice),
            ("income", LifeFigures.Both.SelectMany(static life => life.CollectedIncomes)
                .Where(income => Math.Abs(income.Level - level) <= 2).Select(static income =>
                    Settings.Economy.GetCollectAllRange(income.Coins) is { } range ? income.Coins * (range.hcMultiplier - 1.0) / range.hcPrice : 0)
                .OrderDescending().Take(20).DefaultIfEmpty().Average()),
            ("a second look",
                Average(static find => find.GetAppraisalStatus(Settings.Economy) == AppraisalStatus.UNAPPRAISED, GainOfLook) / college.rerollCostIncrement),
            ("a failed find", Average(static find => find.state == ItemState.BROKEN, static find => find.price) / repair.taxToCollect),
            ("a sure repair", Average(static find => find.state == ItemState.BROKEN,
                find => (gems.value - coins.value) * find.Kind.price + coins.GetPrice(find)) / gems.price),
        ];
        var worth = AuctionProfitEstimator.GetProfit(Settings.Get<DatabaseAuctionsScriptable>(), level);
        Console.WriteLine($"level {level,2}: a gem brings {string.Join(", ", uses.Select(use => $"{use.Gain:0} ({use.Gain / worth:0.00} A) for {use.Use}"))}");
        return uses.Max(static use => use.Gain) / worth;

        double Average(Func<RuntimeItemData, bool> needsIt, Func<RuntimeItemData, double> gain) => finds.Where(needsIt).Select(gain).DefaultIfEmpty().Average();
    }

    /// <summary>Returns the value that a second appraisal adds to a replica on average.</summary>
    static double GainOfLook(RuntimeItemData find)
    {
        var (multipliers, rarity) = (Settings.Economy.appraisalSCMultipliers, find.Kind.rarity);
        return find.Kind.price
            * (Settings.Get<SettingsCollegeScriptable>().Data.resultChances.Sum(one => one.Value * multipliers.GetMultiplierValue(rarity, one.Key))
                - multipliers.GetMultiplierValue(rarity, AppraisalStatus.REPLICA));
    }
}

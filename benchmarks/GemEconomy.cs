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

    static double GetHighestGemValue(int level)
    {
        var step = AuctionAtLevel.GetMostExpensiveOnRoad(Settings, level);
        var lotFactory = new AuctionLotFactory(Settings);
        var random = new Random(19);
        RuntimeItemData[] items = [.. Enumerable.Range(0, LotCount)
            .SelectMany(_ => lotFactory.CreateLot(step.Auction, level, random, DateTime.UnixEpoch).units).SelectMany(static unit => unit.items)];
        var haul = Settings.Get<SettingsHaulScriptable>().Data;
        var repair = Settings.Get<SettingsRepairShopScriptable>().Data;
        var college = Settings.Get<SettingsCollegeScriptable>().Data;
        var coins = repair.GetSuccessRate("coins")!;
        var gems = repair.GetSuccessRate("gems")!;
        (string Use, double Gain)[] uses =
        [
            ("missing coins", Settings.Economy.GetCoinsPerGem(level)),
            // assumes that the player wins half of the storage units and sells all their items at once
            ("selling items left behind", items.Sum(static item => (double)item.price) / LotCount / 2 * (haul.hcProfit - haul.normalProfit) / haul.hcPrice),
            ("collecting all income", ProgressFigures.EagerAndCasualPlayers.SelectMany(static player => player.CollectedIncomes)
                .Where(income => Math.Abs(income.Level - level) <= 2).Select(static income =>
                    Settings.Economy.GetCollectAllRange(income.Coins) is { } range ? income.Coins * (range.hcMultiplier - 1.0) / range.hcPrice : 0)
                .OrderDescending().Take(20).DefaultIfEmpty().Average()),
            ("a second appraisal",
                Average(static item => item.GetAppraisalStatus(Settings.Economy) == AppraisalStatus.UNAPPRAISED, GetSecondAppraisalGain)
                    / college.rerollCostIncrement),
            ("keeping a broken item", Average(static item => item.state == ItemState.BROKEN, static item => item.price) / repair.taxToCollect),
            ("a sure repair", Average(static item => item.state == ItemState.BROKEN,
                item => (gems.value - coins.value) * item.Definition.price + coins.GetPrice(item)) / gems.price),
        ];
        var auctionProfit = AuctionProfitEstimator.EstimateCoinProfitPerAuction(Settings.Get<DatabaseAuctionsScriptable>(), level);
        Console.WriteLine(
            $"level {level,2}: a gem is worth {string.Join(", ", uses.Select(use => $"{use.Gain:0} ({use.Gain / auctionProfit:0.00} A) for {use.Use}"))}");
        return uses.Max(static use => use.Gain) / auctionProfit;

        double Average(Func<RuntimeItemData, bool> needsIt, Func<RuntimeItemData, double> getGain) =>
            items.Where(needsIt).Select(getGain).DefaultIfEmpty().Average();
    }

    /// <summary>Returns the value that a second appraisal adds to a replica on average.</summary>
    static double GetSecondAppraisalGain(RuntimeItemData item)
    {
        var multipliers = Settings.Economy.appraisalSCMultipliers;
        var rarity = item.Definition.rarity;
        return item.Definition.price
            * (Settings.Get<SettingsCollegeScriptable>().Data.resultChances.Sum(one => one.Value * multipliers.GetMultiplierValue(rarity, one.Key))
                - multipliers.GetMultiplierValue(rarity, AppraisalStatus.REPLICA));
    }
}

namespace Bench;

/// <summary>Calculates what the rewarded ads of a day bring. Most of them only save waiting time and aren't counted.</summary>
static class AdEconomy
{
    const int Lots = 300;

    static readonly int[] levels = [5, 10, 20, 30, 40, 50, 60];

    /// <summary>What all rewarded ads at one place bring in a day. Coins are measured in average auctions.</summary>
    sealed record AdReward(string Place, double Auctions, double Gems = 0, double Energy = 0);

    static Settings Settings => BenchmarkSettings.Settings;

    static readonly Lazy<(double Auctions, double Gems, double Energy)> most = new(static () =>
    {
        var days = levels.Select(static level =>
        {
            var gains = GetDay(level).ToArray();
            Console.WriteLine($"level {level,2}: a day's plays bring {string.Join(", ", gains.Select(static gain => $"{gain.Auctions:0.00} A {gain.Gems:0.#} gems {gain.Energy:0} energy at {gain.Place}"))}");
            return (Auctions: gains.Sum(static gain => gain.Auctions),
                Gems: gains.Sum(static gain => gain.Gems), Energy: gains.Sum(static gain => gain.Energy));
        }).ToArray();
        return (days.Max(static day => day.Auctions), days.Max(static day => day.Gems), days.Max(static day => day.Energy));
    });

    public static IEnumerable<Figure> All =>
    [
        new("economy", "what a day's plays bring, in average auctions", "", 1.5, static () => most.Value.Auctions),
        new("economy", "their gems", "", 6, static () => most.Value.Gems),
        new("economy", "their energy", "", 20, static () => most.Value.Energy),
        new("economy", "days in which four auctions fill a pig", "", 7,
            static () => Pigs.Max(static pig => Math.Ceiling(pig.FullAmount / (double)pig.multiplierHC) / 4)),
        new("economy", "gems of a pig for a week's practice money", "", 100,
            static () => Pigs.Max(static pig => pig.FullAmount * Card.weekly / (double)Card.prices[pig.gameProductId])),
    ];

    static List<PiggyBankConfig> Pigs => Settings.Get<SettingsPiggyBankScriptable>().Data.piggyBankConfig;

    static PracticeCard.Terms Card { get; } = Settings.ReadServerData<PracticeCard.Terms>("practice-card");

    /// <summary>Returns the value of the items left behind when half of the units are won and the most valuable items fill the car.</summary>
    static double GetValueLeftBehind(AuctionUnitsData lot, int room) =>
        lot.units.Take((lot.units.Count + 1) / 2).SelectMany(static unit => unit.items)
            .OrderByDescending(static find => find.price).Skip(room).Sum(static find => find.price);

    static double GetDailyAdLimit(string place) =>
        Settings.Get<SettingsGlobalAdsScriptable>().Data.GetConfigForLocation(place) is { active: true } rules ? rules.maxPerDay : 0;

    static IEnumerable<AdReward> GetDay(int level)
    {
        var (auction, economy) = (AuctionProfitEstimator.GetProfit(Settings.Get<DatabaseAuctionsScriptable>(), level), Settings.Economy);
        var (step, haul, repair) = (AuctionAtLevel.GetMainRoadStep(Settings, level),
            Settings.Get<SettingsHaulScriptable>().Data, Settings.Get<SettingsRepairShopScriptable>().Data);
        var (lots, chance) = (new AuctionLotFactory(Settings), new Random(23));
        var drawn = Enumerable.Range(0, Lots).Select(_ => lots.Create(step.Auction, level, chance, DateTime.UnixEpoch)).ToArray();
        RuntimeItemData[] finds = [.. drawn.SelectMany(static lot => lot.units).SelectMany(static unit => unit.items)];
        var status = new PlayerStatusData { level = level };
        var room = Settings.Get<SettingsHaulShopCarScriptable>().Data.cars
            .Where(car => car.unlockCost?.currencyType != EnumType.REAL_MONEY && car.CheckRequeriments(status)).Max(static car => car.initialSlots);
        var (left, leftWithTrailer) = (drawn.Average(lot => GetValueLeftBehind(lot, room)),
            drawn.Average(lot => GetValueLeftBehind(lot, room + haul.rentBucketSlots)));

        var gift = Settings.Get<SettingsGlobalAdsScriptable>().Data.GetConfigForLocation(AdLocations.CityGift)!.rewards;
        yield return new("the gift in town", 0,
            GetDailyAdLimit(AdLocations.CityGift) * gift.Where(static reward => reward.rewardSubType == CurrencyType.HC).Sum(static reward => reward.value));

        var income = LifeFigures.Both.SelectMany(static life => life.CollectedIncomes).Where(income => Math.Abs(income.Level - level) <= 2)
            .Select(static income => (double)income.Coins).OrderDescending().Take(20).DefaultIfEmpty().Average();
        yield return new("the list of incomes",
            GetDailyAdLimit(AdLocations.CollectAllIncome) * income * ((economy.GetCollectAllRange((int)income)?.adMultiplier ?? 1) - 1) / auction);

        yield return new("the map", 0,
            Energy: GetDailyAdLimit(AdLocations.AuctionEntry) * (step.Energy - step.Auction.GetCostEnergy(hasDiscount: true, economy)!.Value));

        // items that only fit because of the trailer are sold at their full value
        yield return new("the car", GetDailyAdLimit(AdLocations.CarBucket) * (left - leftWithTrailer) * -haul.normalProfit / auction);

        yield return new("what is left behind", GetDailyAdLimit(AdLocations.HaulSale) * left * (haul.adProfit - haul.normalProfit) / auction);

        var broken = finds.Where(static find => find.state == ItemState.BROKEN).Select(static find => (double)find.Kind.price).DefaultIfEmpty().Average();
        yield return new("the repair shop",
            GetDailyAdLimit(AdLocations.RepairChance) * broken * (repair.GetSuccessRate("ad")!.value - repair.GetSuccessRate("basic")!.value) / auction);

        yield return new("the store", 0,
            Energy: GetDailyAdLimit("energy_ad") * Settings.Get<SettingsIAPStoreScriptable>().Data.storeData.GetProductByID("energy_ad")!.rewards[0].value);

        var factor = (economy.missionRewardMultiplier?.adMultiplier ?? 1) - 1;
        var missions = Settings.Get<SettingsMissionsScriptable>().Data;
        var favours = missions.chapters.Where(chapter => chapter.minimumLevel <= level)
            .MaxBy(static chapter => chapter.minimumLevel)!.missions.Select(mission => missions.GetRewards(mission.rewardId) ?? []).ToArray();
        yield return new("a favour",
            GetDailyAdLimit(AdLocations.MissionReward) * factor * favours.Average(static rewards => Of(rewards, CurrencyType.SC)) / auction,
            GetDailyAdLimit(AdLocations.MissionReward) * Math.Round(factor * favours.Average(static rewards => Of(rewards, CurrencyType.HC))),
            GetDailyAdLimit(AdLocations.MissionReward) * Math.Round(factor * favours.Average(static rewards => Of(rewards, CurrencyType.ENERGY))));

        var gifts = Settings.Get<SettingsDailyRewardsScriptable>().Data;
        RewardValueDataWithString[] daily = [.. gifts.weeklyRewards.SelectMany(static week => week.dailyRewards).Select(static day => day.reward)];
        // the other ads at this place only restore missed gifts
        yield return new("the daily gift", 0, Grow(CurrencyType.HC), Grow(CurrencyType.ENERGY));

        // the six bins contain two items and a bronze box, each worth half an auction, and some energy
        var digs = Settings.Get<SettingsDumpsterScriptable>().Data.possibleCostPerAttempt
            .Count(static attempt => Array.Exists(attempt.prices, static price => price.currencySubType == CurrencyType.AD_WATCH));
        yield return new("the bins", digs * 3 * 0.5 / 6, Energy: digs * 5 / 6.0);

        yield return new("the stalls", GetDailyAdLimit(AdLocations.FleaMarketOffers) * TradingEconomy.GetStalls(level));

        // the ads that double these rewards are offered only every few days
        var (doubled, days) = (LifeFigures.Both.SelectMany(static life => life.DoubledRewards).ToArray(),
            (double)LifeFigures.Both.Sum(static life => life.Days.Count));
        yield return new("new levels and hunts",
            doubled.Sum(static gain => gain.Auctions) / days, doubled.Sum(static gain => gain.Gems) / days, doubled.Sum(static gain => gain.Energy) / days);

        double Grow(CurrencyType kind) =>
            daily.Where(reward => reward.rewardSubType == $"{kind}").Max(reward => gifts.GetRewardAfterAd(reward).value - reward.value);

        static double Of(IEnumerable<RewardValueDataWithString> rewards, CurrencyType kind) =>
            rewards.Where(reward => reward.rewardSubType == $"{kind}").Sum(static reward => reward.value);
    }
}

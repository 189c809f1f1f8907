namespace Bench;

/// <summary>Calculates what a player gets from all rewarded ads of a day. Ads that only save waiting time aren't counted.</summary>
static class AdEconomy
{
    const int LotCount = 300;

    static readonly int[] levels = [5, 10, 20, 30, 40, 50, 60];

    static Settings Settings => BenchmarkSettings.Settings;

    static readonly Lazy<(double Auctions, double Gems, double Energy)> maxDailyRewards = new(static () =>
    {
        var days = levels.Select(static level =>
        {
            var gains = GetDailyRewards(level).ToArray();
            Console.WriteLine($"level {level,2}: a day's rewarded ads give {string.Join(", ", gains.Select(static gain => $"{gain.Auctions:0.00} A {gain.Gems:0.#} gems {gain.Energy:0} energy at {gain.Place}"))}");
            return (Auctions: gains.Sum(static gain => gain.Auctions),
                Gems: gains.Sum(static gain => gain.Gems), Energy: gains.Sum(static gain => gain.Energy));
        }).ToArray();
        return (days.Max(static day => day.Auctions), days.Max(static day => day.Gems), days.Max(static day => day.Energy));
    });

    public static IEnumerable<Figure> All =>
    [
        new("economy", "coins from a day's rewarded ads, in profits of average auctions", "", 1.5, static () => maxDailyRewards.Value.Auctions),
        new("economy", "gems from a day's rewarded ads", "", 6, static () => maxDailyRewards.Value.Gems),
        new("economy", "energy from a day's rewarded ads", "", 20, static () => maxDailyRewards.Value.Energy),
        new("economy", "days to fill a piggy bank with four auctions a day", "", 7,
            static () => PiggyBanks.Max(static pig => Math.Ceiling(pig.FullAmount / (double)pig.multiplierHC) / 4)),
        new("economy", "gems in a piggy bank for a week's practice money", "", 100,
            static () => PiggyBanks.Max(static pig => pig.FullAmount * PracticeCardSettings.weekly / (double)PracticeCardSettings.prices[pig.gameProductId])),
    ];

    static List<PiggyBankConfig> PiggyBanks => Settings.Get<SettingsPiggyBankScriptable>().Data.piggyBankConfig;

    static PlayMoneyPaymentService.PlayMoneySettings PracticeCardSettings { get; } =
        Settings.ReadServerData<PlayMoneyPaymentService.PlayMoneySettings>("practice-card");

    /// <summary>Returns the value of the items that are left behind, if the player wins half of the storage units and fills the car with the most valuable
    /// items.</summary>
    static double GetLostItemValue(AuctionUnitsData lot, int carSlots) =>
        lot.units.Take((lot.units.Count + 1) / 2).SelectMany(static unit => unit.items)
            .OrderByDescending(static item => item.price).Skip(carSlots).Sum(static item => item.price);

    static double GetDailyAdLimit(string adLocation) =>
        Settings.Get<SettingsGlobalAdsScriptable>().Data.GetConfigForLocation(adLocation) is { active: true } rules ? rules.maxPerDay : 0;

    static IEnumerable<AdReward> GetDailyRewards(int level)
    {
        var auctionProfit = AuctionProfitEstimator.EstimateCoinProfitPerAuction(Settings.Get<DatabaseAuctionsScriptable>(), level);
        var economy = Settings.Economy;
        var step = AuctionAtLevel.GetMostExpensiveOnRoad(Settings, level);
        var haul = Settings.Get<SettingsHaulScriptable>().Data;
        var repair = Settings.Get<SettingsRepairShopScriptable>().Data;
        var lotFactory = new AuctionLotFactory(Settings);
        var random = new Random(23);
        var createdLots = Enumerable.Range(0, LotCount).Select(_ => lotFactory.CreateLot(step.Auction, level, random, DateTime.UnixEpoch)).ToArray();
        RuntimeItemData[] items = [.. createdLots.SelectMany(static lot => lot.units).SelectMany(static unit => unit.items)];
        var status = new PlayerStatusData { level = level };
        var carSlots = Settings.Get<SettingsHaulShopCarScriptable>().Data.cars
            .Where(car => car.unlockCost?.currencyType != EnumType.REAL_MONEY && car.CheckRequeriments(status)).Max(static car => car.initialSlots);
        var lostValue = createdLots.Average(lot => GetLostItemValue(lot, carSlots));
        var lostValueWithTrailer = createdLots.Average(lot => GetLostItemValue(lot, carSlots + haul.rentBucketSlots));

        var giftRewards = Settings.Get<SettingsGlobalAdsScriptable>().Data.GetConfigForLocation(AdLocationIds.CityGift)!.rewards;
        yield return new("the gift in the city", 0,
            GetDailyAdLimit(AdLocationIds.CityGift)
                * giftRewards.Where(static reward => reward.rewardSubType == CurrencyType.HC).Sum(static reward => reward.value));

        var income = ProgressFigures.EagerAndCasualPlayers.SelectMany(static player => player.CollectedIncomes)
            .Where(income => Math.Abs(income.Level - level) <= 2)
            .Select(static income => (double)income.Coins).OrderDescending().Take(20).DefaultIfEmpty().Average();
        yield return new("collecting all income",
            GetDailyAdLimit(AdLocationIds.CollectAllIncome) * income * ((economy.GetCollectAllRange((int)income)?.adMultiplier ?? 1) - 1) / auctionProfit);

        yield return new("cheaper auction entries", 0,
            Energy: GetDailyAdLimit(AdLocationIds.AuctionEntryDiscount) * (step.EntryEnergy - step.Auction.GetCostEnergy(hasDiscount: true, economy)!.Value));

        // the trailer brings more items home, which the player would otherwise sell at a loss
        yield return new("the trailer",
            GetDailyAdLimit(AdLocationIds.CarBucketRental) * (lostValue - lostValueWithTrailer) * -haul.normalProfit / auctionProfit);

        yield return new("the sale of items left behind",
            GetDailyAdLimit(AdLocationIds.HaulSale) * lostValue * (haul.adProfit - haul.normalProfit) / auctionProfit);

        var broken = items.Where(static item => item.state == ItemState.BROKEN).Select(static item => (double)item.Definition.price).DefaultIfEmpty().Average();
        yield return new("the repair shop",
            GetDailyAdLimit(AdLocationIds.BetterRepairChance) * broken * (repair.GetSuccessRate("ad")!.value - repair.GetSuccessRate("basic")!.value)
                / auctionProfit);

        yield return new("the store", 0,
            Energy: GetDailyAdLimit("energy_ad") * Settings.Get<SettingsIAPStoreScriptable>().Data.storeData.GetProductByID("energy_ad")!.rewards[0].value);

        var factor = (economy.missionRewardMultiplier?.adMultiplier ?? 1) - 1;
        var missions = Settings.Get<SettingsMissionsScriptable>().Data;
        var missionRewards = missions.chapters.Where(chapter => chapter.minimumLevel <= level)
            .MaxBy(static chapter => chapter.minimumLevel)!.missions.Select(mission => missions.GetRewards(mission.rewardId) ?? []).ToArray();
        yield return new("mission rewards",
            GetDailyAdLimit(AdLocationIds.MissionReward) * factor * missionRewards.Average(static rewards => Sum(rewards, CurrencyType.SC)) / auctionProfit,
            GetDailyAdLimit(AdLocationIds.MissionReward) * Math.Round(factor * missionRewards.Average(static rewards => Sum(rewards, CurrencyType.HC))),
            GetDailyAdLimit(AdLocationIds.MissionReward) * Math.Round(factor * missionRewards.Average(static rewards => Sum(rewards, CurrencyType.ENERGY))));

        var gifts = Settings.Get<SettingsDailyRewardsScriptable>().Data;
        RewardValueDataWithString[] daily = [.. gifts.weeklyRewards.SelectMany(static week => week.dailyRewards).Select(static day => day.reward)];

        // counts only the ad that increases today's gift, because the others only restore missed gifts
        yield return new("the daily gift", 0, GetIncrease(CurrencyType.HC), GetIncrease(CurrencyType.ENERGY));

        // the six bins contain two items and a bronze mystery box, each worth half an auction, and some energy
        var adAttempts = Settings.Get<SettingsDumpsterScriptable>().Data.possibleCostPerAttempt
            .Count(static attempt => Array.Exists(attempt.prices, static price => price.currencySubType == CurrencyType.AD_WATCH));
        yield return new("the dumpster", adAttempts * 3 * 0.5 / 6, Energy: adAttempts * 5 / 6.0);

        yield return new("new flea market offers", GetDailyAdLimit(AdLocationIds.NewFleaMarketOffers) * TradingEconomy.GetFleaMarketProfit(level));

        // takes the average of all simulated days, because the ads that double these rewards are offered only every few days
        var doubled = ProgressFigures.EagerAndCasualPlayers.SelectMany(static player => player.DoubledRewards).ToArray();
        var days = (double)ProgressFigures.EagerAndCasualPlayers.Sum(static player => player.Days.Count);
        yield return new("new levels and scavenger hunts",
            doubled.Sum(static gain => gain.Auctions) / days, doubled.Sum(static gain => gain.Gems) / days, doubled.Sum(static gain => gain.Energy) / days);

        double GetIncrease(CurrencyType currency) =>
            daily.Where(reward => reward.rewardSubType == $"{currency}").Max(reward => gifts.GetRewardAfterAd(reward).value - reward.value);

        static double Sum(IEnumerable<RewardValueDataWithString> rewards, CurrencyType currency) =>
            rewards.Where(reward => reward.rewardSubType == $"{currency}").Sum(static reward => reward.value);
    }

    /// <summary>What all rewarded ads at one place in the game give in a day. Coins are measured in profits of average auctions.</summary>
    sealed record AdReward(string Place, double Auctions, double Gems = 0, double Energy = 0);
}

namespace Bench;

/// <summary>What a day's plays bring. Most only save time: what they hurry would have come anyway.</summary>
static class AdEconomy
{
    const int Lots = 300;

    static readonly int[] levels = [5, 10, 20, 30, 40, 50, 60];

    /// <summary>What all plays of a place bring in a day.</summary>
    sealed record Gain(string Place, double Auctions, double Gems = 0, double Energy = 0);

    static Settings Settings => Shared.Settings;

    static readonly Lazy<(double Auctions, double Gems, double Energy)> most = new(static () =>
    {
        var days = levels.Select(static level =>
        {
            var gains = GetDay(level).ToArray();
            Console.WriteLine($"level {level,2}: a day's plays bring {string.Join(", ", gains.Select(static gain => $"{gain.Auctions:0.00} A {gain.Gems:0} gems {gain.Energy:0} energy at {gain.Place}"))}");
            return (Auctions: gains.Sum(static gain => gain.Auctions), Gems: gains.Sum(static gain => gain.Gems), Energy: gains.Sum(static gain => gain.Energy));
        }).ToArray();
        return (days.Max(static day => day.Auctions), days.Max(static day => day.Gems), days.Max(static day => day.Energy));
    });

    public static IEnumerable<Figure> All =>
    [
        new("economy", "what a day's plays bring, in average auctions", "", 1.5, static () => most.Value.Auctions),
        new("economy", "their gems", "", 5, static () => most.Value.Gems),
        new("economy", "their energy", "", 20, static () => most.Value.Energy),
        new("economy", "days in which four auctions fill a pig", "", 7, static () => Pigs.Max(static pig => Math.Ceiling(pig.FullAmount / (double)pig.multiplierHC) / 4)),
        new("economy", "gems of a pig for a week's practice money", "", 100, static () => Pigs.Max(static pig => pig.FullAmount * Card.weekly / (double)Card.prices[pig.gameProductId])),
    ];

    static List<PiggyBankConfig> Pigs => Settings.Get<SettingsPiggyBankScriptable>().Data.piggyBankConfig;

    static PracticeCard.Terms Card { get; } = Settings.ReadOwn<PracticeCard.Terms>("practice-card");

    static double PlaysAt(string place) => Settings.Get<SettingsGlobalAdsScriptable>().Data.GetConfigForLocation(place) is { active: true } rules ? rules.maxPerDay : 0;

    static IEnumerable<Gain> GetDay(int level)
    {
        var (auction, economy) = (AverageAuction.GetEarnings(Settings.Get<DatabaseAuctionsScriptable>(), level), Settings.Economy);
        var (step, haul, repair) = (AuctionStep.OfRoad(Settings, level), Settings.Get<SettingsHaulScriptable>().Data, Settings.Get<SettingsRepairShopScriptable>().Data);
        var (lots, chance) = (new Lots(Settings), new Random(23));
        RuntimeItemData[] finds = [.. Enumerable.Range(0, Lots).SelectMany(_ => lots.Draw(step.Auction, level, chance, DateTime.UnixEpoch).units).SelectMany(static unit => unit.items)];
        var (price, size) = (finds.Average(static find => find.price), finds.Average(static find => find.Kind.size));

        var gift = Settings.Get<SettingsGlobalAdsScriptable>().Data.GetConfigForLocation(AdLocations.CityGift)!.rewards;
        yield return new("the gift in town", 0, PlaysAt(AdLocations.CityGift) * gift.Where(static reward => reward.rewardSubType == CurrencyType.HC).Sum(static reward => reward.value));

        var income = CityEconomy.GetFullIncome(level);
        yield return new("the list of incomes", PlaysAt(AdLocations.AllIncome) * income * ((economy.GetCollectAllRange((int)income)?.adMultiplier ?? 1) - 1) / auction);

        yield return new("the map", 0, Energy: PlaysAt(AdLocations.Entry) * (step.Energy - step.Auction.GetCostEnergy(hasDiscount: true, economy)!.Value));

        // what a trailer brings home is sold for all that it is worth
        yield return new("the car", PlaysAt(AdLocations.Trailer) * haul.rentBucketSlots / size * price * -haul.normalProfit / auction);

        // half of his units are won, and all in them is left
        yield return new("what is left behind", PlaysAt(AdLocations.HaulSale) * finds.Sum(static find => (double)find.price) / Lots / 2 * (haul.adProfit - haul.normalProfit) / auction);

        var broken = finds.Where(static find => find.state == ItemState.BROKEN).Select(static find => (double)find.Kind.price).DefaultIfEmpty().Average();
        yield return new("the repair shop", PlaysAt(AdLocations.RepairChance) * broken * (repair.GetSuccessRate("ad")!.value - repair.GetSuccessRate("basic")!.value) / auction);

        yield return new("the store", 0, Energy: PlaysAt("energy_ad") * Settings.Get<SettingsIAPStoreScriptable>().Data.storeData.GetProductByID("energy_ad")!.rewards[0].value);

        var factor = (economy.missionRewardMultiplier?.adMultiplier ?? 1) - 1;
        var missions = Settings.Get<SettingsMissionsScriptable>().Data;
        var favours = missions.chapters.Where(chapter => chapter.minimumLevel <= level).MaxBy(static chapter => chapter.minimumLevel)!.missions.Select(mission => missions.GetRewards(mission.rewardId) ?? []).ToArray();
        yield return new("a favour", PlaysAt(AdLocations.Mission) * factor * favours.Max(static rewards => Of(rewards, CurrencyType.SC)) / auction,
            PlaysAt(AdLocations.Mission) * Math.Round(factor * favours.Max(static rewards => Of(rewards, CurrencyType.HC))),
            PlaysAt(AdLocations.Mission) * Math.Round(factor * favours.Max(static rewards => Of(rewards, CurrencyType.ENERGY))));

        var gifts = Settings.Get<SettingsDailyRewardsScriptable>().Data;
        RewardValueDataWithString[] daily = [.. gifts.weeklyRewards.SelectMany(static week => week.dailyRewards).Select(static day => day.reward)];
        yield return new("the daily gift", 0, PlaysAt(AdLocations.DailyGift) * Grow(CurrencyType.HC), PlaysAt(AdLocations.DailyGift) * Grow(CurrencyType.ENERGY));

        double Grow(CurrencyType kind) => daily.Where(reward => reward.rewardSubType == $"{kind}").Max(reward => reward.Times(gifts.adRewardMultiplier).value - reward.value);

        static double Of(IEnumerable<RewardValueDataWithString> rewards, CurrencyType kind) => rewards.Where(reward => reward.rewardSubType == $"{kind}").Sum(static reward => reward.value);
    }
}

namespace Bench;

/// <summary>What all rewarded ads at one place in the game give in a day. Coins are measured in profits of average auctions.</summary>
sealed record AdReward(string Place, double Auctions = 0, double Gems = 0, double Energy = 0);

/// <summary>Calculates what a player of one level gets from the rewarded ads at each place in the game, if the player watches all ads of a day.</summary>
sealed class DailyAdRewards
{
    const int LotCount = 300;

    readonly int level;
    readonly double auctionProfit;
    readonly AuctionAtLevel auction;
    readonly AuctionUnitsData[] lots;

    static Settings Settings => BenchmarkSettings.Settings;

    static SettingsHaulData HaulSettings => Settings.Get<SettingsHaulScriptable>().Data;

    public DailyAdRewards(int level)
    {
        this.level = level;
        auctionProfit = Settings.GetAuctionProfit(level);
        auction = AuctionAtLevel.GetMostExpensiveOnRoad(Settings, level);
        lots = new AuctionLotFactory(Settings).CreateLots(LotCount, auction.Settings, level, new Random(23));
    }

    public AdReward[] CalculateRewards() =>
    [
        GetCityGift(),
        GetIncome(),
        GetCheaperEntries(),
        GetTrailer(),
        GetHaulSale(),
        GetRepairs(),
        GetStoreEnergy(),
        GetMissionRewards(),
        GetDailyGift(),
        GetDumpsterContent(),
        new("new flea market offers", GetDailyAdLimit(AdLocationIds.NewFleaMarketOffers) * TradingEconomy.GetFleaMarketProfit(level)),
        GetDoubledRewards(),
    ];

    /// <summary>Returns how many ads a player can watch each day at this place; 0 if it has no ads.</summary>
    static double GetDailyAdLimit(string adLocation)
    {
        var adSettings = Settings.Get<SettingsGlobalAdsScriptable>().Data.GetConfigForLocation(adLocation);
        return adSettings is { active: true } ? adSettings.maxPerDay : 0;
    }

    static AdReward GetCityGift()
    {
        var rewards = Settings.Get<SettingsGlobalAdsScriptable>().Data.GetConfigForLocation(AdLocationIds.CityGift)!.rewards;
        var gems = rewards.Where(static reward => reward.rewardSubType == CurrencyType.HC).Sum(static reward => reward.value);
        return new("the gift in the city", Gems: GetDailyAdLimit(AdLocationIds.CityGift) * gems);
    }

    /// <summary>Returns the additional coins if the player collects the income of all buildings at once, with an ad.</summary>
    AdReward GetIncome()
    {
        var incomes = ProgressFigures.GetIncomesNearLevel(level).Select(static coins => (double)coins);
        var income = ProgressFigures.GetAverageOfHighest(incomes);
        var multiplier = Settings.Economy.GetCollectAllRange((int)income)?.adMultiplier ?? 1;
        return new("collecting all income", GetDailyAdLimit(AdLocationIds.CollectAllIncome) * income * (multiplier - 1) / auctionProfit);
    }

    AdReward GetCheaperEntries()
    {
        var energyWithAd = auction.Settings.GetCostEnergy(hasDiscount: true, Settings.Economy)!.Value;
        return new("cheaper auction entries", Energy: GetDailyAdLimit(AdLocationIds.AuctionEntryDiscount) * (auction.EntryEnergy - energyWithAd));
    }

    /// <summary>Returns the profit from a trailer. It brings more items home, which the player would otherwise sell at a loss.</summary>
    AdReward GetTrailer()
    {
        var carSlots = GetLargestCarSlots();
        var lostValue = GetAverageLostValue(carSlots);
        var lostValueWithTrailer = GetAverageLostValue(carSlots + HaulSettings.rentBucketSlots);
        var savedValue = lostValue - lostValueWithTrailer;

        // items that are left behind are sold below their value, so this profit is negative
        var lossFraction = -HaulSettings.normalProfit;
        return new("the trailer", GetDailyAdLimit(AdLocationIds.TrailerRental) * savedValue * lossFraction / auctionProfit);
    }

    /// <summary>Returns the additional coins if the player watches an ad before the items that are left behind are sold.</summary>
    AdReward GetHaulSale()
    {
        var lostValue = GetAverageLostValue(GetLargestCarSlots());
        var additionalProfit = HaulSettings.adProfit - HaulSettings.normalProfit;
        return new("the sale of items left behind", GetDailyAdLimit(AdLocationIds.HaulSale) * lostValue * additionalProfit / auctionProfit);
    }

    /// <summary>Returns the slots of the largest car that a player of this level can buy without real money.</summary>
    int GetLargestCarSlots()
    {
        var status = new PlayerStatusData { level = level };
        return Settings.Get<SettingsHaulShopCarScriptable>().Data.cars
            .Where(static car => car.unlockCost?.currencyType != EnumType.REAL_MONEY)
            .Where(car => car.CheckRequeriments(status))
            .Max(static car => car.initialSlots);
    }

    double GetAverageLostValue(int carSlots) => lots.Average(lot => GetLostValue(lot, carSlots));

    /// <summary>Returns the value of the items that are left behind, if the player wins half of the storage units and fills the car with the most valuable
    /// items.</summary>
    static double GetLostValue(AuctionUnitsData lot, int carSlots)
    {
        var wonUnits = lot.units.Take((lot.units.Count + 1) / 2);
        var itemPrices = wonUnits.SelectMany(static unit => unit.items).Select(static item => item.price);
        return itemPrices.OrderDescending().Skip(carSlots).Sum();
    }

    AdReward GetRepairs()
    {
        var brokenItems = lots.AllItems.Where(static item => item.state == ItemState.BROKEN);
        var repairedValue = brokenItems.Select(static item => (double)item.Definition.price).DefaultIfEmpty().Average();
        var repair = Settings.Get<SettingsRepairShopScriptable>().Data;
        var additionalChance = repair.FindSuccessRate("ad")!.value - repair.FindSuccessRate("basic")!.value;
        return new("the repair shop", GetDailyAdLimit(AdLocationIds.BetterRepairChance) * repairedValue * additionalChance / auctionProfit);
    }

    static AdReward GetStoreEnergy()
    {
        const string productId = "energy_ad";
        var product = Settings.Get<SettingsIAPStoreScriptable>().Data.storeData.GetProductByID(productId)!;
        return new("the store", Energy: GetDailyAdLimit(productId) * product.rewards[0].value);
    }

    /// <summary>Returns what ads add to the rewards of the missions for this level.</summary>
    AdReward GetMissionRewards()
    {
        var missions = Settings.Get<SettingsMissionsScriptable>().Data;
        var chapter = missions.chapters.Where(chapter => chapter.minimumLevel <= level).MaxBy(static chapter => chapter.minimumLevel)!;
        var rewardsByMission = chapter.missions.Select(mission => missions.GetRewards(mission.rewardId) ?? []).ToArray();

        // an ad multiplies the rewards of one mission. Only what it adds counts here
        var adMultiplier = Settings.Economy.missionRewardMultiplier?.adMultiplier ?? 1;
        var addedFraction = adMultiplier - 1;

        var adsPerDay = GetDailyAdLimit(AdLocationIds.MissionReward);
        var addedCoins = adsPerDay * addedFraction * GetAverageAmount(CurrencyType.SC);
        var addedGems = adsPerDay * Math.Round(addedFraction * GetAverageAmount(CurrencyType.HC));
        var addedEnergy = adsPerDay * Math.Round(addedFraction * GetAverageAmount(CurrencyType.ENERGY));
        return new("mission rewards", Auctions: addedCoins / auctionProfit, Gems: addedGems, Energy: addedEnergy);

        double GetAverageAmount(CurrencyType currency) => rewardsByMission.Average(rewards =>
            rewards.Where(reward => reward.rewardSubType == $"{currency}").Sum(static reward => reward.value));
    }

    /// <summary>Returns what an ad adds to the daily gift. Counts only the ad that increases today's gift, because the others only restore missed
    /// gifts.</summary>
    static AdReward GetDailyGift()
    {
        var giftSettings = Settings.Get<SettingsDailyRewardsScriptable>().Data;
        var gifts = giftSettings.weeklyRewards.SelectMany(static week => week.dailyRewards).Select(static day => day.reward).ToArray();
        return new("the daily gift", Gems: GetHighestIncrease(CurrencyType.HC), Energy: GetHighestIncrease(CurrencyType.ENERGY));

        double GetHighestIncrease(CurrencyType currency) => gifts.Where(gift => gift.rewardSubType == $"{currency}")
            .Max(gift => giftSettings.GetRewardAfterAd(gift).value - gift.value);
    }

    /// <summary>Returns the average content of the dumpster's bins that are opened with an ad. The six bins contain two items and a bronze mystery box, each
    /// worth half an auction, and some energy.</summary>
    static AdReward GetDumpsterContent()
    {
        var attemptsWithAd = Settings.Get<SettingsDumpsterScriptable>().Data.possibleCostPerAttempt
            .Count(static attempt => Array.Exists(attempt.prices, static price => price.currencySubType == CurrencyType.AD_WATCH));
        return new("the dumpster", attemptsWithAd * 3 * 0.5 / 6, Energy: attemptsWithAd * 5 / 6.0);
    }

    /// <summary>Returns the average of all simulated days, because the ads that double these rewards are offered only every few days.</summary>
    static AdReward GetDoubledRewards()
    {
        var players = ProgressFigures.EagerAndCasualPlayers;
        var rewards = players.SelectMany(static player => player.DoubledRewards).ToArray();
        var dayCount = (double)players.Sum(static player => player.Days.Count);
        return new("new levels and scavenger hunts",
            Auctions: rewards.Sum(static reward => reward.Auctions) / dayCount,
            Gems: rewards.Sum(static reward => reward.Gems) / dayCount,
            Energy: rewards.Sum(static reward => reward.Energy) / dayCount);
    }
}

namespace Bench;

/// <summary>Compares the prices in the city, and the city's income, with the profit of auctions at the same level.</summary>
static class CityEconomy
{
    const int LastLevel = 60, FirstPricedLevel = 15;

    static readonly Lazy<Settings> settings = new(static () =>
    {
        var settings = new Settings(Path.Combine(AppContext.BaseDirectory, "content"));
        settings.LoadAll();
        return settings;
    });

    /// <summary>A city in which every building has its highest level. It meets all requirements that depend on other buildings.</summary>
    static readonly Lazy<PlayerCityData> finishedCity = new(static () =>
        new() { buildingsData = [.. Paths.Select(static path => new BuildingSaveData { buildingConfigId = path.id, level = path.buildingsData[^1].level })] });

    static IEnumerable<int> Levels => Enumerable.Range(1, LastLevel);

    static IEnumerable<BuildingPathData> Paths => settings.Value.Get<DatabaseBuildingsScriptable>().RecordContainers.Select(static path => path.Data);

    public static IEnumerable<Figure> All =>
    [
        new("economy", "highest price of a building or car from level 15 on, in auctions", "", 25,
            static () => GetAllPrices().Where(static one => one.Level >= FirstPricedLevel)
                .Max(static one => one.Price / AuctionEconomy.GetEarnings(settings.Value, one.Level).InAuction)),
        new("economy", "daily income of a whole city, in a day's auction profits", "", 2.1,
            static () => Levels.Max(static level => GetDailyIncome(level) / AuctionEconomy.GetEarnings(settings.Value, level).InDay)),
        new("economy", "time until a cottage has earned its price", "min", 45, static () =>
            settings.Value.Get<DatabaseBuildingsScriptable>().GetBuildingPathById("rent_house_cottage_path")!.Data.GetFirstLevel()!.Data is var cottage
                ? GetCoins(cottage.initialCost) / (GetDailyIncome(cottage, 0) / 1440) : 0),
        new("economy", "levels that unlock nothing", "", 0, static () => Levels.Skip(1).Except(GetUnlockingLevels()).Count()),
        new("economy", "upgrades that don't increase a building's income", "", 0, static () => Paths.Sum(CountUselessUpgrades)),
        new("economy", "growth of the needed experience per level, from level 41 on", "%", 6, static () => Levels.Skip(40).Max(GetExperienceGrowthPercent)),
        new("economy", "profit that earns the most experience, in average profits at level 60", "", 2,
            static () => settings.Value.Get<SettingsAuctionExperienceScriptable>().Data.profit[^1].minProfit
                / AuctionEconomy.GetEarnings(settings.Value, LastLevel).InAuction),
    ];

    static PlayerStatusData CreateStatus(int level) => new() { level = level };

    static double GetCoins(IEnumerable<CostData>? costs) =>
        costs?.Where(static cost => cost.currencySubType == CurrencyType.SC).Sum(static cost => (double)cost.price) ?? 0;

    /// <summary>Returns all prices in coins, each with the lowest level at which a player can pay it.</summary>
    static IEnumerable<(int Level, double Price)> GetAllPrices()
    {
        foreach (var building in Paths.SelectMany(static path => path.buildingsData))
        {
            var level = Levels.First(level => CreateStatus(level).CheckRequirements(building.requirementsData, finishedCity.Value));
            yield return (level, GetCoins(building.initialCost));
            yield return (level, GetCoins(building.finalCost));
            yield return (level, GetCoins(building.minorLevel?.costData));
        }

        foreach (var car in settings.Value.Get<SettingsHaulShopCarScriptable>().Data.cars)
        {
            var level = Math.Max(FirstPricedLevel, Levels.First(level => car.CheckRequeriments(CreateStatus(level))));
            yield return (level, car.unlockCost?.currencySubType == nameof(CurrencyType.SC) ? car.unlockCost.price : 0);
            foreach (var slot in car.slotCost)
                yield return (level, GetCoins(slot.cost is { } cost ? [cost] : null));
        }
    }

    /// <summary>Returns the daily income of all buildings that a player of this level may own, each at its highest allowed level.</summary>
    static double GetDailyIncome(int level) =>
        Paths.Sum(path => path.GetLimitsBuildingData(CreateStatus(level), finishedCity.Value)?.amount * path.buildingsData
            .Where(building => building.CollectType == CurrencyType.SC && CreateStatus(level).CheckRequirements(building.requirementsData, finishedCity.Value))
            .Select(static building => GetDailyIncome(building, building.minorLevel?.amount ?? 0)).DefaultIfEmpty().Max()) ?? 0;

    static double GetDailyIncome(BuildingData building, int minorLevel) =>
        building.GetCollectDataBenefitsValues(minorLevel, roundAmount: true) is { } income ? income.amount * 1440 / income.timeMin : 0;

    /// <summary>Returns all levels that unlock something: buildings, upgrades, lots, cars, or auctions.</summary>
    static IEnumerable<int> GetUnlockingLevels()
    {
        var settings = CityEconomy.settings.Value;
        var requirements = Paths.SelectMany(static path => path.buildingsData).SelectMany(static level => level.requirementsData)
            .Select(static requirement => requirement.requirementSubType == nameof(RequirementsType.LEVEL) ? requirement.GetIntValue() : 0);
        var auctions = settings.Get<DatabaseAuctionsScriptable>().auctions;
        return requirements.Concat(settings.Get<DatabaseLotsScriptable>().RecordContainers
            .Select(static lot => Levels.First(level => CreateStatus(level).CheckRequirements(lot.Data.requirementsData))))
            .Concat(auctions.Select(static auction => auction.GetLevel()))
            .Concat(auctions.Where(static auction => auction.gameplayType is not GameplayType.CLASSIC)
                .SelectMany(AuctionAtLevel.GetPriceLevels).Select(static step => step.Level))
            .Concat(Levels.Skip(1).Where(level => AuctionProfitEstimator.EstimateCoinProfitPerAuction(settings.Get<DatabaseAuctionsScriptable>(),
                level) > AuctionProfitEstimator.EstimateCoinProfitPerAuction(settings.Get<DatabaseAuctionsScriptable>(), level - 1)));
    }

    static int CountUselessUpgrades(BuildingPathData path)
    {
        double[] incomes = [.. path.buildingsData.Where(static building => building.HasCollect())
            .SelectMany(static building => Enumerable.Range(0, 1 + (building.minorLevel?.amount ?? 0))
                .Select(minorLevel => GetDailyIncome(building, minorLevel)))];
        return incomes.Zip(incomes.Skip(1)).Count(static pair => pair.Second <= pair.First);
    }

    static double GetExperienceGrowthPercent(int level)
    {
        var needs = settings.Value.Get<SettingsPlayerLevelScriptable>().Data.tiersXpPerLevel;
        return 100.0 * needs[level - 1].xp / needs[level - 2].xp - 100;
    }
}

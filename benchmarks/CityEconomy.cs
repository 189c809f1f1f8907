namespace Bench;

/// <summary>Compares the prices in the city, and the city's income, with the profit of auctions at the same level.</summary>
static class CityEconomy
{
    const int LastLevel = 60, FirstPricedLevel = 15;

    static readonly Lazy<Settings> settings = new(BenchmarkSettings.ReadSettings);

    /// <summary>A city in which every building has its highest level. It meets all requirements that depend on other buildings.</summary>
    static readonly Lazy<PlayerCityData> finishedCity = new(static () =>
    {
        var buildings = Paths.Select(static path => new BuildingSaveData { buildingConfigId = path.id, level = path.buildingsData[^1].level });
        return new() { buildingsData = [.. buildings] };
    });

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
                ? GetCoins(cottage.initialCost) / (GetDailyIncome(cottage, minorLevel: 0) / 1440) : 0),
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
    static IEnumerable<(int Level, double Price)> GetAllPrices() => [.. GetBuildingPrices(), .. GetCarPrices()];

    /// <summary>Returns the prices of building or repairing each building, of upgrading it to each level, and of one minor level (a small upgrade within a
    /// level).</summary>
    static IEnumerable<(int Level, double Price)> GetBuildingPrices()
    {
        foreach (var building in Paths.SelectMany(static path => path.buildingsData))
        {
            var playerLevel = Levels.First(level => CreateStatus(level).CheckRequirements(building.requirementsData, finishedCity.Value));
            yield return (playerLevel, GetCoins(building.initialCost));
            yield return (playerLevel, GetCoins(building.finalCost));
            yield return (playerLevel, GetCoins(building.minorLevel?.costData));
        }
    }

    static IEnumerable<(int Level, double Price)> GetCarPrices()
    {
        foreach (var car in settings.Value.Get<SettingsHaulShopCarScriptable>().Data.cars)
        {
            // only prices from FirstPricedLevel on are compared, so cars that are unlocked earlier count as cars of this level
            var unlockLevel = Levels.First(level => car.CheckRequeriments(CreateStatus(level)));
            var comparedLevel = Math.Max(FirstPricedLevel, unlockLevel);
            if (car.unlockCost?.currencySubType == nameof(CurrencyType.SC))
                yield return (comparedLevel, car.unlockCost.price);

            foreach (var slot in car.slotCost)
                if (slot.cost is { } slotCost)
                    yield return (comparedLevel, GetCoins([slotCost]));
        }
    }

    /// <summary>Returns the daily income of all buildings that a player of this level may own, each at its highest allowed level.</summary>
    static double GetDailyIncome(int level) => Paths.Sum(buildingKind => GetDailyIncome(buildingKind, CreateStatus(level)));

    /// <summary>Returns the daily income of all buildings of one kind that the player may own, each at its highest allowed level.</summary>
    static double GetDailyIncome(BuildingPathData buildingKind, PlayerStatusData status)
    {
        var maxBuildingCount = buildingKind.GetLimitsBuildingData(status, finishedCity.Value)?.amount ?? 0;
        var highestIncome = 0.0;
        foreach (var buildingLevel in buildingKind.buildingsData)
        {
            var earnsCoins = buildingLevel.CollectType == CurrencyType.SC;
            if (earnsCoins && status.CheckRequirements(buildingLevel.requirementsData, finishedCity.Value))
                highestIncome = Math.Max(highestIncome, GetDailyIncome(buildingLevel, buildingLevel.GetLastMinorLevel()));
        }

        return maxBuildingCount * highestIncome;
    }

    /// <summary>Returns the daily income of one building. A minor level is a small upgrade within the building's level.</summary>
    static double GetDailyIncome(BuildingData building, int minorLevel)
    {
        const int minutesPerDay = 1440;
        var income = building.GetCollectDataBenefitsValues(minorLevel, roundAmount: true);
        return income is null ? 0 : income.amount * minutesPerDay / income.timeMin;
    }

    /// <summary>Returns all levels that bring something new: buildings, upgrades, lots, or auctions.</summary>
    static IEnumerable<int> GetUnlockingLevels()
    {
        var buildingRequirements = Paths.SelectMany(static path => path.buildingsData).SelectMany(static building => building.requirementsData);
        var buildingLevels = buildingRequirements.Where(static requirement => requirement.requirementSubType == nameof(RequirementsType.LEVEL))
            .Select(static requirement => requirement.GetIntValue());
        var lotLevels = settings.Value.Get<DatabaseLotsScriptable>().RecordContainers
            .Select(static lot => Levels.First(level => CreateStatus(level).CheckRequirements(lot.Data.requirementsData)));
        return [.. buildingLevels, .. lotLevels, .. GetLevelsWithNewAuctions()];
    }

    /// <summary>Returns the levels that unlock an auction, raise the prices of a special one, or let the player earn more in an average one.</summary>
    static IEnumerable<int> GetLevelsWithNewAuctions()
    {
        var auctions = settings.Value.Get<DatabaseAuctionsScriptable>().auctions;
        var unlockLevels = auctions.Select(static auction => auction.GetLevel());
        var specialPriceLevels = auctions.Where(static auction => auction.gameplayType != GameplayType.CLASSIC)
            .SelectMany(AuctionAtLevel.GetPriceLevels).Select(static auction => auction.Level);
        var levelsWithHigherProfit = Levels.Skip(1)
            .Where(static level => settings.Value.GetAuctionProfit(level) > settings.Value.GetAuctionProfit(level - 1));
        return [.. unlockLevels, .. specialPriceLevels, .. levelsWithHigherProfit];
    }

    /// <summary>Returns how many upgrades of a building don't increase its income. The small upgrades within a level (minor levels) count too.</summary>
    static int CountUselessUpgrades(BuildingPathData path)
    {
        List<double> incomes = [];
        foreach (var building in path.buildingsData.Where(static building => building.HasCollect()))
            for (var minorLevel = 0; minorLevel <= building.GetLastMinorLevel(); minorLevel++)
                incomes.Add(GetDailyIncome(building, minorLevel));

        return incomes.Zip(incomes.Skip(1)).Count(static pair => pair.Second <= pair.First);
    }

    /// <summary>Returns how much more experience this level needs than the level before it.</summary>
    static double GetExperienceGrowthPercent(int level)
    {
        var levels = settings.Value.Get<SettingsPlayerLevelScriptable>().Data.tiersXpPerLevel;
        var experience = levels[level - 1].xp;
        var previousExperience = levels[level - 2].xp;
        return 100.0 * experience / previousExperience - 100;
    }
}

namespace Vantor.Server;

/// <summary>Handles requests for lots and buildings ("city-building/…"): buying, building, repairing and upgrading, and collecting income. Most requests
/// for something that is already done change nothing and return the current state.</summary>
public sealed class CityBuildingEndpoints : FeatureEndpoints
{
    /// <summary>A construction can be completed this long before its end, because the client counts in whole seconds.</summary>
    static readonly TimeSpan clockTolerance = TimeSpan.FromSeconds(2);

    readonly Settings settings;

    /// <summary>The settings of all buildings. The player's own buildings are in <see cref="PlayerCityData"/>.</summary>
    readonly DatabaseBuildingsScriptable buildings;

    public CityBuildingEndpoints(Settings settings)
    {
        this.settings = settings;
        buildings = settings.Get<DatabaseBuildingsScriptable>();

        MapCityChange<RequestWithLotId>(EndpointType.PostUnlockLot, BuyLot);
        MapCityChange<RequestWithBuildingId>(EndpointType.PostRepairBuilding, RepairBuilding);
        MapCityChange<CreateBuildingRequest>(EndpointType.PostPurchaseBuilding, BuyBuilding);
        MapCityChange<CompleteOrUpgradeBuildingRequest>(EndpointType.PostCompleteBuilding, CompleteConstruction);
        MapCityChange<HurryUpBuildingRequest>(EndpointType.PostHurryUpBuilding, HurryUpBuilding);
        MapCityChange<CompleteOrUpgradeBuildingRequest>(EndpointType.PostUpgradeBuilding, UpgradeBuilding);
        MapCityChange<UpgradeMinorLevelsRequest>(EndpointType.PostMinorUpgradeBuilding, BuyMinorLevels);
        MapCityChange<RequestWithBuildingId>(EndpointType.PostCompleteUpgradeBuilding, CompleteUpgrade);
        MapCityChange<RequestWithBuildingId>(EndpointType.PostCollectBuilding, CollectIncome);
        MapCityChange<CollectCityIncomeRequest>(EndpointType.PostBuildingCollectAll, CollectAllIncome);
        MapCityChange<RequestWithBuildingId>(EndpointType.PostArchiveBuilding, ArchiveBuilding);
        MapCityChange<UnarchiveBuildingRequest>(EndpointType.PostUnarchiveBuilding, UnarchiveBuilding);
    }

    /// <summary>Registers a handler for requests that change the city. After each request, the player's net worth is recalculated.</summary>
    void MapCityChange<TRequest>(EndpointType endpoint, Func<Player, TRequest, DateTime, object> handler) where TRequest : class =>
        MapPost<TRequest>(endpoint, (player, request, now) =>
        {
            var response = handler(player, request, now);
            player.UpdateNetworth(settings);
            return response;
        });

    /// <summary>Sells a lot to the player. If the player already owns it, only returns it.</summary>
    ResponsePostBuyLot BuyLot(Player player, RequestWithLotId request, DateTime now)
    {
        var ownedLot = player.City.GetLotSaveById(request.lotConfigId);
        if (ownedLot is not null)
            return new() { lotData = ownedLot };

        var lotSettings = settings.Get<DatabaseLotsScriptable>().GetEntryById(request.lotConfigId)?.Data
            ?? throw ApiException.NotFound("There is no such lot");
        ApiException.ThrowUnless(!lotSettings.locked && player.Status.CheckRequirements(lotSettings.requirementsData), "The lot isn't for sale yet");

        player.PayCosts(lotSettings.costsData);
        player.GiveRewards(lotSettings.rewardsData, settings, now);

        var newLot = new LotSaveData { lotConfigId = lotSettings.id, lotStatus = LotStatus.NORMAL };
        player.City.AddNewLotSaveData(newLot);
        player.ReportEvent(new LotBoughtEvent(lotSettings.id));
        return new() { lotData = newLot };
    }

    /// <summary>Starts the repair of a ruin, which works like the construction of a new building. Other buildings stay as they are.</summary>
    ResponsePostRepairBuilding RepairBuilding(Player player, RequestWithBuildingId request, DateTime now)
    {
        var (building, currentLevel) = GetBuilding(player, request);
        if (building.cityBuildingStatus == BuildingStatus.BROKEN)
        {
            StartConstruction(player, building, currentLevel, now);
            player.ReportEvent(new BuildingRepairedEvent(building.buildingConfigId));
        }

        return new() { buildingData = building };
    }

    /// <summary>Sells a decoration or a rent house to the player, and starts its construction on the requested lot. If this building already stands there,
    /// only returns it.</summary>
    ResponsePostCreateBuilding BuyBuilding(Player player, CreateBuildingRequest request, DateTime now)
    {
        var buildingKind = buildings.GetBuildingPathById(request.buildingConfigId)?.Data ?? throw ApiException.NotFound("There is no such building");
        var existingBuilding = player.City.buildingsData.Find(candidate =>
            candidate.lotConfigId == request.lotConfigId && candidate.buildingConfigId == buildingKind.id);
        if (existingBuilding is not null)
            return new() { buildingData = existingBuilding };

        ThrowUnlessLotIsFree(player, request.lotConfigId);
        ApiException.ThrowUnless(buildingKind.buildingType is BuildingType.DECORATION or BuildingType.RENT_HOUSE, "This building isn't for sale");
        ThrowUnlessAnotherIsAllowed(player, buildingKind);

        var firstLevel = buildingKind.GetFirstLevel()!.Data;
        var building = new BuildingSaveData
        {
            playerBuildingId = NewPlayerFactory.CreateRandomObjectId(),
            buildingConfigId = buildingKind.id,
            buildingType = buildingKind.buildingType,
            level = firstLevel.level,
            minorLevel = 0,
            lotConfigId = request.lotConfigId,
            createDateTime = now,
        };
        player.City.AddNewBuildingSaveData(building);

        StartConstructionOfBoughtBuilding(player, building, firstLevel, now);
        player.ReportEvent(new BuildingBoughtEvent(buildingKind.id, buildingKind.buildingType));
        return new() { buildingData = building };
    }

    /// <summary>Starts the construction of a building that the player has just bought. In a tutorial, the player gets one rent house for free, and it is
    /// finished immediately.</summary>
    void StartConstructionOfBoughtBuilding(Player player, BuildingSaveData building, BuildingData firstLevel, DateTime now)
    {
        // decorations are never free
        if (building.buildingType != BuildingType.RENT_HOUSE)
            player.IsNextPaymentFree = false;

        // the construction takes the initial cost. If this payment is free, it sets IsNextPaymentFree back to false
        var hadFreePayment = player.IsNextPaymentFree;
        StartConstruction(player, building, firstLevel, now);
        var hasUsedFreePayment = hadFreePayment && !player.IsNextPaymentFree;

        if (hasUsedFreePayment && building.cityBuildingStatus == BuildingStatus.BUILDING)
            FinishConstruction(player, building, firstLevel, now);
    }

    /// <summary>Opens a new or repaired building when its construction time is over, and takes the final part of its price.</summary>
    ResponsePostCompleteBuilding CompleteConstruction(Player player, CompleteOrUpgradeBuildingRequest request, DateTime now)
    {
        var (building, currentLevel) = GetBuilding(player, request);
        var paidGems = 0;
        if (building.cityBuildingStatus == BuildingStatus.BUILDING)
        {
            ApiException.ThrowUnless(building.CheckEndDateTime(now + clockTolerance), "The building isn't finished yet");
            paidGems = PayFinalCost(player, currentLevel, request);
            FinishConstruction(player, building, currentLevel, now);
        }

        return new() { buildingData = building, boughtHC = paidGems > 0, boughtHcValue = paidGems, secondsToBuild = currentLevel.secondsToBuild };
    }

    /// <summary>Shortens the current construction or upgrade if the player has watched an ad. Otherwise, ends it immediately for gems.</summary>
    ResponsePostHurryUpBuilding HurryUpBuilding(Player player, HurryUpBuildingRequest request, DateTime now)
    {
        var (building, currentLevel) = GetBuilding(player, request);
        var isInProgress = HasConstructionTimer(building) && building.endDateTime > now;
        if (isInProgress && request.watchedAd)
            ShortenConstructionWithAd(player, building, currentLevel, now);
        else if (isInProgress)
            EndConstructionForGems(player, building, now);

        return new()
        {
            playerBuildingId = building.playerBuildingId,
            buildingType = building.buildingType,
            watchedAd = request.watchedAd,
            endDateTime = building.endDateTime,
            hurryUpAds = building.hurryUpAds,
            hurryUpHC = building.hurryUpHC,
            hurryUpHcTotalSpent = building.hurryUpHcTotalSpent,
        };
    }

    /// <summary>Shortens the current construction or upgrade. Each ad saves a part of the whole time that the level takes.</summary>
    void ShortenConstructionWithAd(Player player, BuildingSaveData building, BuildingData currentLevel, DateTime now)
    {
        var isUpgrade = building.cityBuildingStatus != BuildingStatus.BUILDING;
        var levelInProgress = isUpgrade ? currentLevel.GetNextLevelBuilding()!.Data : currentLevel;
        player.PayWithAd(isUpgrade ? AdLocationIds.HurryUpgrade : AdLocationIds.HurryConstruction, settings, now);
        building.endDateTime = settings.Economy.GetConstructionEndAfterAd(building.endDateTime!.Value, levelInProgress.secondsToBuild, now);
        building.hurryUpAds++;
    }

    void EndConstructionForGems(Player player, BuildingSaveData building, DateTime now)
    {
        var price = settings.Economy.GetMinutesCostData(building.endDateTime, now)!;
        player.PayCosts([price]);
        building.endDateTime = now;
        building.hurryUpHC++;
        building.hurryUpHcTotalSpent += price.price;
    }

    /// <summary>Takes the price of the building's next level, and starts the upgrade. An upgrade that takes no time is finished immediately. If an upgrade is
    /// already in progress, changes nothing.</summary>
    ResponsePostUpgradeBuilding UpgradeBuilding(Player player, CompleteOrUpgradeBuildingRequest request, DateTime now)
    {
        var (building, currentLevel) = GetBuilding(player, request);
        if (building.endDateTime is null)
        {
            building.ThrowUnlessUsable();
            var nextLevel = currentLevel.GetNextLevelBuilding()?.Data ?? throw ApiException.Conflict("The building is at its highest level");
            var hasAllMinorLevels = building.FullMinorLevels(minorIncreased: 0);
            ApiException.ThrowUnless(hasAllMinorLevels, "The small steps of this level come first");
            ThrowUnlessRequirementsAreMet(player, nextLevel);

            PayFinalCost(player, nextLevel, request);
            if (nextLevel.secondsToBuild > 0)
                StartTimer(building, nextLevel, now);
            else
                FinishUpgrade(player, building, nextLevel, now);
        }

        return new() { buildingData = building };
    }

    /// <summary>Sells minor levels, the small upgrades within a building level, up to the requested one. If the building already has them, changes
    /// nothing.</summary>
    ResponsePostMinorUpgradeBuilding BuyMinorLevels(Player player, UpgradeMinorLevelsRequest request, DateTime now)
    {
        var (building, currentLevel) = GetBuilding(player, request);
        if (request.targetLevel > building.minorLevel)
        {
            building.ThrowUnlessUsable();
            ApiException.ThrowUnless(currentLevel.HasMinorsLevels() && request.targetLevel <= currentLevel.GetLastMinorLevel(),
                "This level has fewer steps");

            var missingMinorLevels = request.targetLevel - building.minorLevel;
            player.PayCosts(currentLevel.minorLevel!.GetCumulativeCost(missingMinorLevels));
            SetLevel(player, building, building.level, request.targetLevel);
            player.ReportEvent(new BuildingMinorLevelsBoughtEvent(building.buildingConfigId, missingMinorLevels));
        }

        return new() { buildingData = building };
    }

    /// <summary>Raises the building to its next level when the time of the upgrade is over. If no upgrade is in progress, changes nothing.</summary>
    ResponsePostCompleteUpgradeBuilding CompleteUpgrade(Player player, RequestWithBuildingId request, DateTime now)
    {
        var (building, currentLevel) = GetBuilding(player, request);
        if (HasConstructionTimer(building))
        {
            building.ThrowUnlessUsable();
            ApiException.ThrowUnless(building.CheckEndDateTime(now + clockTolerance), "The upgrade isn't finished yet");
            FinishUpgrade(player, building, currentLevel.GetNextLevelBuilding()!.Data, now);
        }

        return new() { buildingData = building };
    }

    /// <summary>Gives the player the income of one building. Refuses the request if there is none yet.</summary>
    ResponsePostCollectBuilding CollectIncome(Player player, RequestWithBuildingId request, DateTime now)
    {
        var (building, _) = GetBuilding(player, request);

        // damaged buildings count as usable, and still pay their income
        var hasIncome = building.IsUsable() && building.CheckCanCollectDateTime(now);
        ApiException.ThrowUnless(hasIncome, "There is nothing to collect yet");
        PayIncome(player, building, now);
        return new() { buildingData = building };
    }

    /// <summary>Gives the player the income that the building has accumulated. After that, the building accumulates new income.</summary>
    static void PayIncome(Player player, BuildingSaveData building, DateTime now)
    {
        var income = building.GetCurrentCollectValue(now)!.Value;
        player.AddToWallet(building.GetBuildingData()!.collectData!.collectType, income);
        building.RestartIncome(now);
        player.ReportEvent(new IncomeCollectedEvent(building.buildingType, income));
    }

    /// <summary>Gives the player the income of all buildings and statue squares that have some. The player can pay for a bonus that multiplies it.</summary>
    ResponsePostCollectAllBuildings CollectAllIncome(Player player, CollectCityIncomeRequest request, DateTime now)
    {
        var city = player.GetCityWithSettings(settings);
        var dueIncomes = city.GetBuildingsIncomeData().FindAll(income => income.CanCollect(now));
        if (dueIncomes.Count > 0)
        {
            var total = CalculateTotalIncome(dueIncomes, now);
            var bonus = GetOfferedBonus(dueIncomes, request.shownCoins ?? total.Coins, now);
            var multiplier = PayForIncomeBonus(player, request.paidBonus, bonus, now);

            player.AddToWallet(CurrencyType.SC, CollectAllRange.ApplyBonus(total.Coins, multiplier));
            player.Status.statueSquareNetWorth += CollectAllRange.ApplyBonus(total.NetWorth, multiplier);
            foreach (var income in dueIncomes)
                RestartIncomeAndReport(player, income, multiplier, now);
        }

        return new() { playerCity = city };
    }

    CollectableIncome CalculateTotalIncome(List<CityIncomeData> incomes, DateTime time) =>
        CollectableIncome.CalculateTotal(incomes, settings.Get<SettingsSquareStatueScriptable>().Data, time);

    /// <summary>Returns the bonus that the client has offered to the player. The bonus and its price depend on the income.</summary>
    /// <param name="shownCoins">The income that the player has seen. It may be lower than now, because the income has grown while the player decided or watched
    /// the ad.</param>
    CollectAllRange GetOfferedBonus(List<CityIncomeData> dueIncomes, int shownCoins, DateTime now)
    {
        var currentCoins = CalculateTotalIncome(dueIncomes, now).Coins;
        var earlierCoins = CalculateTotalIncome(dueIncomes, now - OfferGracePeriod.Duration).Coins;
        return settings.Economy.GetCollectAllRange(Math.Clamp(shownCoins, earlierCoins, currentCoins))!;
    }

    /// <summary>Takes the price of the bonus on the income, an ad or gems. Returns the factor by which the bonus multiplies the income; 1 if the player has
    /// chosen no bonus.</summary>
    float PayForIncomeBonus(Player player, string? paidBonus, CollectAllRange bonus, DateTime now)
    {
        switch (paidBonus)
        {
            case CollectCityIncomeRequest.PaidByAd:
                player.PayWithAd(AdLocationIds.CollectAllIncome, settings, now);
                return bonus.adMultiplier;
            case CollectCityIncomeRequest.PaidByGems:
                player.PayCosts([Currencies.CreateCost(CurrencyType.HC, bonus.hcPrice)]);
                return bonus.hcMultiplier;
            default:
                return 1;
        }
    }

    /// <summary>Lets a building or statue square earn new income after its income was collected. Also reports how many coins the player has received from
    /// the building.</summary>
    void RestartIncomeAndReport(Player player, CityIncomeData income, float multiplier, DateTime now)
    {
        var building = income.buildingSaveData;
        if (income.isStatue)
        {
            // a statue earns net worth instead of coins, so there is nothing to report
            building.endDateTime = now.AddMinutes(settings.Get<SettingsSquareStatueScriptable>().Data.timeToGenerateMins);
            return;
        }

        var receivedCoins = CollectAllRange.ApplyBonus(building.GetCurrentCollectValue(now) ?? 0, multiplier);
        player.ReportEvent(new IncomeCollectedEvent(building.buildingType, receivedCoins));
        building.RestartIncome(now);
    }

    /// <summary>Moves a building from the city to the archive, from where the player can place it in the city again.</summary>
    ResponsePostArchiveBuilding ArchiveBuilding(Player player, RequestWithBuildingId request, DateTime now)
    {
        var city = player.City;
        var isArchived = city.GetArchivedBuildingByPlayerBuildingId(request.playerBuildingId) is not null;
        if (!isArchived)
        {
            var (building, _) = GetBuilding(player, request);
            var isMovable = building.buildingType is BuildingType.DECORATION or BuildingType.RENT_HOUSE;
            var isFinished = building.IsUsable();
            ApiException.ThrowUnless(isMovable && isFinished, "This building has to stay");

            // pays the income now, because it starts from zero when the player places the building in the city again
            if (building.CheckCanCollectDateTime(now))
                PayIncome(player, building, now);

            city.RemoveBuildingSaveData(building.playerBuildingId);
            building.lotConfigId = null;
            city.archivedBuildingsData.Add(building);
        }

        return new() { archivedBuildingsData = city.archivedBuildingsData };
    }

    /// <summary>Places a building from the archive on a free lot. If the building is already in the city, it stays where it is.</summary>
    ResponsePostUnarchiveBuilding UnarchiveBuilding(Player player, UnarchiveBuildingRequest request, DateTime now)
    {
        var city = player.City;
        var archivedBuilding = city.GetArchivedBuildingByPlayerBuildingId(request.playerBuildingId);
        if (archivedBuilding is not null)
        {
            ThrowUnlessLotIsFree(player, request.lotConfigId);
            city.archivedBuildingsData.Remove(archivedBuilding);
            archivedBuilding.lotConfigId = request.lotConfigId;
            archivedBuilding.collectDataStartTime = now;
            city.AddNewBuildingSaveData(archivedBuilding);
        }

        var (building, _) = GetBuilding(player, request);
        return new() { buildingData = building, archivedBuildingsData = city.archivedBuildingsData };
    }

    /// <summary>Returns a building in the player's city, and the settings of its current level.</summary>
    (BuildingSaveData Building, BuildingData CurrentLevel) GetBuilding(Player player, RequestWithBuildingId request)
    {
        var building = player.City.GetBuildingSaveData(request.playerBuildingId) ?? throw ApiException.NotFound("The player has no such building");
        buildings.LinkBuildingToSettings(building);
        var currentLevel = building.GetBuildingData()
            ?? throw new InvalidOperationException($"{building.buildingConfigId} has no level {building.level}");
        return (building, currentLevel);
    }

    /// <summary>Refuses the request if the player doesn't own the lot, or if something stands on it.</summary>
    static void ThrowUnlessLotIsFree(Player player, string lotConfigId) =>
        ApiException.ThrowUnless(player.City.HasLotSaveData(lotConfigId) && !player.City.CheckLotIsInUse(lotConfigId), "The lot isn't free");

    /// <summary>Refuses the request if the player already owns as many buildings of this kind as allowed. Archived buildings count too.</summary>
    static void ThrowUnlessAnotherIsAllowed(Player player, BuildingPathData buildingKind)
    {
        var ownedBuildings = player.City.buildingsData.Concat(player.City.archivedBuildingsData);
        var ownedCount = ownedBuildings.Count(building => building.buildingConfigId == buildingKind.id);
        var allowedCount = buildingKind.GetLimitsBuildingData(player.Status, player.City)?.amount ?? 0;
        ApiException.ThrowUnless(ownedCount < allowedCount, "The player has as many of these as he may");
    }

    /// <summary>Returns whether the building has a timer for a construction or an upgrade. On a finished statue square, the timer is for the statue's next
    /// income instead.</summary>
    static bool HasConstructionTimer(BuildingSaveData building)
    {
        var isFinishedStatueSquare = building is { buildingType: BuildingType.STATUE_SQUARE, cityBuildingStatus: not BuildingStatus.BUILDING };
        return building.endDateTime is not null && !isFinishedStatueSquare;
    }

    static void ThrowUnlessRequirementsAreMet(Player player, BuildingData level) =>
        ApiException.ThrowUnless(player.Status.CheckRequirements(level.requirementsData, player.City), $"The player doesn't meet what {level.id} requires");

    /// <summary>Takes the final cost of a building level from the player. If the request allows it, gems replace missing coins and materials.</summary>
    /// <returns>The number of gems that were taken instead of coins and materials.</returns>
    int PayFinalCost(Player player, BuildingData level, CompleteOrUpgradeBuildingRequest request)
    {
        if (request.boughtHC)
            return player.PayCostsAndCoverMissingWithGems(level.finalCost, settings.Economy, request.owedSC);

        player.PayCosts(level.finalCost);
        return 0;
    }

    /// <summary>Takes the initial cost of a new or broken building, and starts its construction. If it needs neither time nor a final payment, the building
    /// opens immediately.</summary>
    void StartConstruction(Player player, BuildingSaveData building, BuildingData currentLevel, DateTime now)
    {
        ThrowUnlessRequirementsAreMet(player, currentLevel);
        player.PayCosts(currentLevel.initialCost);

        var canOpenImmediately = currentLevel.secondsToBuild == 0 && currentLevel.finalCost.Length == 0;
        if (canOpenImmediately)
        {
            FinishConstruction(player, building, currentLevel, now);
            return;
        }

        building.cityBuildingStatus = BuildingStatus.BUILDING;
        StartTimer(building, currentLevel, now);
    }

    /// <summary>Sets the time at which the construction of this level ends, and resets the counts of ads and gems that have shortened the previous
    /// one.</summary>
    static void StartTimer(BuildingSaveData building, BuildingData levelInProgress, DateTime now)
    {
        building.endDateTime = now.AddSeconds(levelInProgress.secondsToBuild);
        building.hurryUpAds = 0;
        building.hurryUpHC = 0;
        building.hurryUpHcTotalSpent = 0;
    }

    /// <summary>Opens a new or repaired building. It accumulates income from now on, and the player gets the rewards of its level.</summary>
    void FinishConstruction(Player player, BuildingSaveData building, BuildingData currentLevel, DateTime now)
    {
        building.cityBuildingStatus = BuildingStatus.NORMAL;
        building.endDateTime = null;
        building.collectDataStartTime = now;
        player.GiveRewards(currentLevel.rewardsData, settings, now);
    }

    /// <summary>Raises the building to its next level, and gives the player the rewards of this level.</summary>
    void FinishUpgrade(Player player, BuildingSaveData building, BuildingData nextLevel, DateTime now)
    {
        // pays the income now, because the new level may pay its income at longer intervals
        var hasIncome = building.CanCollect(now);
        if (hasIncome)
            PayIncome(player, building, now);

        building.endDateTime = null;
        SetLevel(player, building, nextLevel.level, minorLevel: 0);
        player.GiveRewards(nextLevel.rewardsData, settings, now);
        player.ReportEvent(new BuildingUpgradedEvent(building.buildingConfigId, nextLevel.level));
    }

    /// <summary>Sets a building's level. If the building is the storage, also raises the limits for items and materials.</summary>
    void SetLevel(Player player, BuildingSaveData building, int level, int minorLevel)
    {
        var oldItemSlots = GetBenefitOfCurrentLevel(BenefitType.SLOTS);
        var oldMaterialSlots = GetBenefitOfCurrentLevel(BenefitType.MATERIALSLOTS);

        building.level = level;
        building.minorLevel = minorLevel;
        buildings.LinkBuildingToSettings(building);

        var isStorage = building.buildingType == BuildingType.DEPOSIT;
        if (isStorage)
        {
            player.Inventory.itemsLimitCount += GetBenefitOfCurrentLevel(BenefitType.SLOTS) - oldItemSlots;
            player.Wallet.materialsWallet.materialsLimitCount += GetBenefitOfCurrentLevel(BenefitType.MATERIALSLOTS) - oldMaterialSlots;
        }

        int GetBenefitOfCurrentLevel(BenefitType benefit) => (int)building.GetBuildingData()!.GetBenefitValue(building.minorLevel, benefit);
    }
}

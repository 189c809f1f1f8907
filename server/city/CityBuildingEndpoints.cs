namespace Vantor.Server;

/// <summary>Handles requests for lots and buildings ("city-building/…"): buying, building, repairing and upgrading, and collecting income. Most requests
/// for something that is already done change nothing and return the current state.</summary>
public sealed class CityBuildingEndpoints : FeatureEndpoints
{
    /// <summary>A construction can be completed this long before its end, because the client counts in whole seconds.</summary>
    static readonly TimeSpan clockTolerance = TimeSpan.FromSeconds(2);

    readonly Settings settings;
    readonly DatabaseBuildingsScriptable buildings;

    public CityBuildingEndpoints(Settings settings)
    {
        this.settings = settings;
        buildings = settings.Get<DatabaseBuildingsScriptable>();

        MapPostForChange<RequestWithLotId>(EndpointType.PostUnlockLot, BuyLot);
        MapPostForChange<RequestWithBuildingId>(EndpointType.PostRepairBuilding, RepairBuilding);
        MapPostForChange<CreateBuildingRequest>(EndpointType.PostPurchaseBuilding, BuyBuilding);
        MapPostForChange<CompleteOrUpgradeBuildingRequest>(EndpointType.PostCompleteBuilding, CompleteConstruction);
        MapPostForChange<HurryUpBuildingRequest>(EndpointType.PostHurryUpBuilding, HurryUpConstruction);
        MapPostForChange<CompleteOrUpgradeBuildingRequest>(EndpointType.PostUpgradeBuilding, UpgradeBuilding);
        MapPostForChange<UpgradeMinorLevelsRequest>(EndpointType.PostMinorUpgradeBuilding, UpgradeMinorLevel);
        MapPostForChange<RequestWithBuildingId>(EndpointType.PostCompleteUpgradeBuilding, CompleteUpgrade);
        MapPostForChange<RequestWithBuildingId>(EndpointType.PostCollectBuilding, CollectIncome);
        MapPostForChange<CollectCityIncomeRequest>(EndpointType.PostBuildingCollectAll, CollectAllIncome);
        MapPostForChange<RequestWithBuildingId>(EndpointType.PostArchiveBuilding, ArchiveBuilding);
        MapPostForChange<UnarchiveBuildingRequest>(EndpointType.PostUnarchiveBuilding, UnarchiveBuilding);
    }

    /// <summary>Registers a request handler for a change of the city. After each request, the player's net worth is recalculated.</summary>
    void MapPostForChange<TRequest>(EndpointType endpoint, Func<Player, TRequest, DateTime, object> handler) where TRequest : class =>
        MapPost<TRequest>(endpoint, (player, request, now) =>
        {
            var response = handler(player, request, now);
            player.UpdateNetWorth(settings);
            return response;
        });

    ResponsePostBuyLot BuyLot(Player player, RequestWithLotId request, DateTime now)
    {
        if (player.City.GetLotSaveById(request.lotConfigId) is { } owned)
            return new() { lotData = owned };

        var lot = settings.Get<DatabaseLotsScriptable>().GetEntryById(request.lotConfigId)?.Data ?? throw ApiException.NotFound("There is no such lot");
        ApiException.ThrowUnless(!lot.locked && player.Status.CheckRequirements(lot.requirementsData), "The lot isn't for sale yet");
        player.PayCosts(lot.costsData);
        player.GiveRewards(lot.rewardsData, settings, now);
        var newLot = new LotSaveData { lotConfigId = lot.id, lotStatus = LotStatus.NORMAL };
        player.City.AddNewLotSaveData(newLot);
        player.ReportEvent(new LotBoughtEvent(lot.id));
        return new() { lotData = newLot };
    }

    ResponsePostRepairBuilding RepairBuilding(Player player, RequestWithBuildingId request, DateTime now)
    {
        var (building, data) = GetBuilding(player, request);
        if (building.cityBuildingStatus == BuildingStatus.BROKEN)
        {
            StartConstruction(player, building, data, now);
            player.ReportEvent(new BuildingRepairedEvent(building.buildingConfigId));
        }

        return new() { buildingData = building };
    }

    ResponsePostCreateBuilding BuyBuilding(Player player, CreateBuildingRequest request, DateTime now)
    {
        var path = buildings.GetBuildingPathById(request.buildingConfigId)?.Data ?? throw ApiException.NotFound("There is no such building");
        if (player.City.buildingsData.Find(one => one.lotConfigId == request.lotConfigId && one.buildingConfigId == path.id) is { } standing)
            return new() { buildingData = standing };

        ThrowUnlessLotIsFree(player, request.lotConfigId);
        ApiException.ThrowUnless(path.buildingType is BuildingType.DECORATION or BuildingType.RENT_HOUSE, "This building isn't for sale");
        var owned = player.City.buildingsData.Concat(player.City.archivedBuildingsData).Count(one => one.buildingConfigId == path.id);
        ApiException.ThrowUnless(owned < (path.GetLimitsBuildingData(player.Status, player.City)?.amount ?? 0),
            "The player has as many of these as he may");

        var data = path.GetFirstLevel()!.Data;
        var building = new BuildingSaveData
        {
            playerBuildingId = NewPlayerFactory.CreateRandomObjectId(),
            buildingConfigId = path.id,
            buildingType = path.buildingType,
            level = data.level,
            minorLevel = 0,
            lotConfigId = request.lotConfigId,
            createDateTime = now,
        };
        player.City.AddNewBuildingSaveData(building);
        var isGift = player.IsNextPaymentFree &= path.buildingType == BuildingType.RENT_HOUSE;
        StartConstruction(player, building, data, now);

        // finishes the house immediately if the player got it for free in the tutorial; IsNextPaymentFree is false again after the free payment
        if (isGift && !player.IsNextPaymentFree && building.cityBuildingStatus == BuildingStatus.BUILDING)
            FinishConstruction(player, building, data, now);
        player.ReportEvent(new BuildingBoughtEvent(path.id, path.buildingType));
        return new() { buildingData = building };
    }

    ResponsePostCompleteBuilding CompleteConstruction(Player player, CompleteOrUpgradeBuildingRequest request, DateTime now)
    {
        var (building, data) = GetBuilding(player, request);
        var paidHC = 0;
        if (building.cityBuildingStatus == BuildingStatus.BUILDING)
        {
            ApiException.ThrowUnless(building.CheckEndDateTime(now + clockTolerance), "The building isn't finished yet");
            paidHC = PayCosts(player, data.finalCost, request);
            FinishConstruction(player, building, data, now);
        }

        return new() { buildingData = building, boughtHC = paidHC > 0, boughtHcValue = paidHC, secondsToBuild = data.secondsToBuild };
    }

    ResponsePostHurryUpBuilding HurryUpConstruction(Player player, HurryUpBuildingRequest request, DateTime now)
    {
        var (building, data) = GetBuilding(player, request);
        if (building.endDateTime is { } end && end > now && !HasStatueTimer(building))
        {
            var goal = building.cityBuildingStatus == BuildingStatus.BUILDING ? data : data.GetNextLevelBuilding()!.Data;
            if (request.watchedAd)
            {
                player.PayWithAd(building.cityBuildingStatus == BuildingStatus.BUILDING ? AdLocationIds.HurryConstruction : AdLocationIds.HurryUpgrade,
                    settings, now);
                building.endDateTime = settings.Economy.GetConstructionEndAfterAd(end, goal.secondsToBuild, now);
                building.hurryUpAds++;
            }
            else
            {
                var price = settings.Economy.GetMinutesCostData(end, now)!;
                player.PayCosts([price]);
                building.endDateTime = now;
                building.hurryUpHC++;
                building.hurryUpHcTotalSpent += price.price;
            }
        }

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

    ResponsePostUpgradeBuilding UpgradeBuilding(Player player, CompleteOrUpgradeBuildingRequest request, DateTime now)
    {
        var (building, data) = GetBuilding(player, request);
        if (building.endDateTime is null)
        {
            building.ThrowUnlessUsable();
            var next = data.GetNextLevelBuilding()?.Data ?? throw ApiException.Conflict("The building is at its highest level");
            ApiException.ThrowUnless(building.FullMinorLevels(0), "The small steps of this level come first");
            ThrowUnlessRequirementsAreMet(player, next);
            PayCosts(player, next.finalCost, request);
            if (next.secondsToBuild > 0)
                StartTimer(building, next, now);
            else
                FinishUpgrade(player, building, next, now);
        }

        return new() { buildingData = building };
    }

    ResponsePostMinorUpgradeBuilding UpgradeMinorLevel(Player player, UpgradeMinorLevelsRequest request, DateTime now)
    {
        var (building, data) = GetBuilding(player, request);
        if (request.targetLevel > building.minorLevel)
        {
            building.ThrowUnlessUsable();
            ApiException.ThrowUnless(data.HasMinorsLevels() && request.targetLevel <= data.GetLastMinorLevel(), "This level has fewer steps");
            var steps = request.targetLevel - building.minorLevel;
            player.PayCosts(data.minorLevel!.GetCumulativeCost(steps));
            SetLevel(player, building, building.level, request.targetLevel);
            player.ReportEvent(new BuildingMinorLevelsBoughtEvent(building.buildingConfigId, steps));
        }

        return new() { buildingData = building };
    }

    ResponsePostCompleteUpgradeBuilding CompleteUpgrade(Player player, RequestWithBuildingId request, DateTime now)
    {
        var (building, data) = GetBuilding(player, request);
        if (building.endDateTime is not null && !HasStatueTimer(building))
        {
            building.ThrowUnlessUsable();
            ApiException.ThrowUnless(building.CheckEndDateTime(now + clockTolerance), "The upgrade isn't finished yet");
            FinishUpgrade(player, building, data.GetNextLevelBuilding()!.Data, now);
        }

        return new() { buildingData = building };
    }

    ResponsePostCollectBuilding CollectIncome(Player player, RequestWithBuildingId request, DateTime now)
    {
        var (building, _) = GetBuilding(player, request);
        // IsUsable is also true for damaged buildings; they still pay their income, because the client may already show it to the player
        ApiException.ThrowUnless(building.IsUsable() && building.CheckCanCollectDateTime(now), "There is nothing to collect yet");
        PayIncome(player, building, now);
        return new() { buildingData = building };
    }

    static void PayIncome(Player player, BuildingSaveData building, DateTime now)
    {
        var income = building.GetCurrentCollectValue(now)!.Value;
        player.AddToWallet(building.GetBuildingData()!.collectData!.collectType, income);
        building.RestartIncome(now);
        player.ReportEvent(new IncomeCollectedEvent(building.buildingType, income));
    }

    ResponsePostCollectAllBuildings CollectAllIncome(Player player, CollectCityIncomeRequest request, DateTime now)
    {
        player.AssignSettingsToCity(settings);
        var due = player.City.GetBuildingsIncomeData().FindAll(income => income.CanCollect(now));
        if (due.Count > 0)
        {
            var square = settings.Get<SettingsSquareStatueScriptable>().Data;
            var (coins, worth) = CollectableIncome.CalculateTotal(due, square, now);

            // the bonus and its price depend on the income, which grows while the player decides or watches the ad, so an earlier amount is accepted
            var before = CollectableIncome.CalculateTotal(due, square, now - OfferGracePeriod.Duration).Coins;
            var range = settings.Economy.GetCollectAllRange(Math.Clamp(request.shownCoins ?? coins, before, coins))!;
            if (request.paidBonus == CollectCityIncomeRequest.PaidByAd)
                player.PayWithAd(AdLocationIds.CollectAllIncome, settings, now);
            if (request.paidBonus == CollectCityIncomeRequest.PaidByGems)
                player.PayCosts([Currencies.CreateCost(CurrencyType.HC, range.hcPrice)]);
            var factor = request.paidBonus switch
            {
                CollectCityIncomeRequest.PaidByAd => range.adMultiplier,
                CollectCityIncomeRequest.PaidByGems => range.hcMultiplier,
                _ => 1,
            };
            player.AddToWallet(CurrencyType.SC, CollectAllRange.ApplyBonus(coins, factor));
            player.Status.statueSquareNetWorth += CollectAllRange.ApplyBonus(worth, factor);
            foreach (var income in due)
                if (income.isStatue)
                    income.buildingSaveData.endDateTime = now.AddMinutes(square.timeToGenerateMins);
                else
                {
                    player.ReportEvent(new IncomeCollectedEvent(income.buildingSaveData.buildingType,
                        CollectAllRange.ApplyBonus(income.buildingSaveData.GetCurrentCollectValue(now) ?? 0, factor)));
                    income.buildingSaveData.RestartIncome(now);
                }
        }

        return new() { playerCity = player.City };
    }

    ResponsePostArchiveBuilding ArchiveBuilding(Player player, RequestWithBuildingId request, DateTime now)
    {
        var city = player.City;
        if (city.GetArchivedBuildingByPlayerBuildingId(request.playerBuildingId) is null)
        {
            var (building, _) = GetBuilding(player, request);
            // a damaged building counts as usable here and can be put away too, because the client may not know of the damage yet
            ApiException.ThrowUnless(building.buildingType is BuildingType.DECORATION or BuildingType.RENT_HOUSE && building.IsUsable(),
                "This building has to stay");

            // pays the income now, because it starts from zero when the player places the building in the city again
            if (building.CheckCanCollectDateTime(now))
                PayIncome(player, building, now);
            city.RemoveBuildingSaveData(building.playerBuildingId);
            building.lotConfigId = null;
            city.archivedBuildingsData.Add(building);
        }

        return new() { archivedBuildingsData = city.archivedBuildingsData };
    }

    ResponsePostUnarchiveBuilding UnarchiveBuilding(Player player, UnarchiveBuildingRequest request, DateTime now)
    {
        var city = player.City;
        if (city.GetArchivedBuildingByPlayerBuildingId(request.playerBuildingId) is { } building)
        {
            ThrowUnlessLotIsFree(player, request.lotConfigId);
            city.archivedBuildingsData.Remove(building);
            building.lotConfigId = request.lotConfigId;
            building.collectDataStartTime = now;
            city.AddNewBuildingSaveData(building);
        }

        return new() { buildingData = GetBuilding(player, request).Building, archivedBuildingsData = city.archivedBuildingsData };
    }

    (BuildingSaveData Building, BuildingData Data) GetBuilding(Player player, RequestWithBuildingId request)
    {
        var building = player.City.GetBuildingSaveData(request.playerBuildingId) ?? throw ApiException.NotFound("The player has no such building");
        buildings.LinkBuildingToSettings(building);
        return (building, building.GetBuildingData() ?? throw new InvalidOperationException($"{building.buildingConfigId} has no level {building.level}"));
    }

    static void ThrowUnlessLotIsFree(Player player, string lotConfigId) =>
        ApiException.ThrowUnless(player.City.HasLotSaveData(lotConfigId) && !player.City.CheckLotIsInUse(lotConfigId), "The lot isn't free");

    /// <summary>Returns whether the building is a finished statue square.
    /// The timer of such a building belongs to its statue, and not to a construction.</summary>
    internal static bool HasStatueTimer(BuildingSaveData building) =>
        building is { buildingType: BuildingType.STATUE_SQUARE, cityBuildingStatus: not BuildingStatus.BUILDING };

    static void ThrowUnlessRequirementsAreMet(Player player, BuildingData level) =>
        ApiException.ThrowUnless(player.Status.CheckRequirements(level.requirementsData, player.City), $"The player doesn't meet what {level.id} requires");

    int PayCosts(Player player, CostData[] costs, CompleteOrUpgradeBuildingRequest request)
    {
        if (request.boughtHC)
            return player.PayCostsAndCoverMissingWithGems(costs, settings.Economy, request.owedSC);
        player.PayCosts(costs);
        return 0;
    }

    /// <summary>Starts the construction of a new or broken building. If it needs neither time nor a final payment, the building opens immediately.</summary>
    void StartConstruction(Player player, BuildingSaveData building, BuildingData data, DateTime now)
    {
        ThrowUnlessRequirementsAreMet(player, data);
        player.PayCosts(data.initialCost);
        if (data.secondsToBuild == 0 && data.finalCost.Length == 0)
        {
            FinishConstruction(player, building, data, now);
            return;
        }

        building.cityBuildingStatus = BuildingStatus.BUILDING;
        StartTimer(building, data, now);
    }

    static void StartTimer(BuildingSaveData building, BuildingData nextLevel, DateTime now)
    {
        building.endDateTime = now.AddSeconds(nextLevel.secondsToBuild);
        building.hurryUpAds = 0;
        building.hurryUpHC = 0;
        building.hurryUpHcTotalSpent = 0;
    }

    void FinishConstruction(Player player, BuildingSaveData building, BuildingData data, DateTime now)
    {
        building.cityBuildingStatus = BuildingStatus.NORMAL;
        building.endDateTime = null;
        building.collectDataStartTime = now;
        player.GiveRewards(data.rewardsData, settings, now);
    }

    void FinishUpgrade(Player player, BuildingSaveData building, BuildingData nextLevel, DateTime now)
    {
        // pays the income of the old level first, because the new level may pay its income at longer intervals
        if (building.CanCollect(now))
            PayIncome(player, building, now);
        building.endDateTime = null;
        SetLevel(player, building, nextLevel.level, 0);
        player.GiveRewards(nextLevel.rewardsData, settings, now);
        player.ReportEvent(new BuildingUpgradedEvent(building.buildingConfigId, nextLevel.level));
    }

    /// <summary>Sets a building's level. If the building is the storage, also raises the limits for items and materials.</summary>
    void SetLevel(Player player, BuildingSaveData building, int level, int minorLevel)
    {
        var oldItemLimit = GetCapacity(BenefitType.SLOTS);
        var oldMaterialLimit = GetCapacity(BenefitType.MATERIALSLOTS);
        building.level = level;
        building.minorLevel = minorLevel;
        buildings.LinkBuildingToSettings(building);
        if (building.buildingType != BuildingType.DEPOSIT)
            return;

        player.Inventory.itemsLimitCount += GetCapacity(BenefitType.SLOTS) - oldItemLimit;
        player.Wallet.materialsWallet.materialsLimitCount += GetCapacity(BenefitType.MATERIALSLOTS) - oldMaterialLimit;

        int GetCapacity(BenefitType benefit) => (int)building.GetBuildingData()!.GetBenefitValue(building.minorLevel, benefit);
    }
}

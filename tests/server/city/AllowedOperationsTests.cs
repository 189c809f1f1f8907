using static Vantor.EndpointType;

namespace Tests.Server;

/// <summary>
/// Tests that the server accepts every action that the game offers, even if the player has exactly enough coins. A wrong refusal would interrupt the player.
/// </summary>
public sealed class AllowedOperationsTests : OperationsTest
{
    static readonly DatabaseBuildingsScriptable buildings = settings.Get<DatabaseBuildingsScriptable>();

    /// <summary>The player levels with which the tests run. More buildings are offered at higher levels.</summary>
    public static TheoryData<int> Levels => [1, 2, 4, 6, 8, 10, 13, 17, 22, 30, 50];

    PlayerWalletData Wallet => Player.Wallet;

    /// <summary>Gives the player this level and all lots of the city.</summary>
    void GiveLevelAndLots(int level)
    {
        Player.Status.level = level;
        Player.City.lotsData = [.. settings.Get<DatabaseLotsScriptable>().RecordContainers.Select(static lot => new LotSaveData { lotConfigId = lot.Data.id })];
        LinkCityToSettings();
    }

    /// <summary>Gives the player exactly the amounts of these costs, and nothing else.</summary>
    void GiveExactAmounts(CostData[] costs)
    {
        GiveCoinsAndGems([]);
        foreach (var cost in costs)
            Player.AddToWallet(cost.currencySubType, cost.price);
    }

    /// <summary>Gives the player exactly the coins of these costs, and the gems that replace all other currencies and materials.</summary>
    void GiveCoinsAndGems(CostData[] costs)
    {
        Wallet.materialsWallet.materialsData.ForEach(static material => material.value = 0);
        Wallet.Coins = costs.Sum(static cost => cost.currencySubType == CurrencyType.SC ? cost.price : 0);
        Wallet.Gems = Wallet.GetMissingMaterialsAndScPrice(settings.Economy, costs, Player.Status.level);
    }

    void AssertWalletIsEmpty()
    {
        Assert.Equal(0, Wallet.Coins);
        Assert.Equal(0, Wallet.Gems);
    }

    [Theory]
    [MemberData(nameof(Levels))]
    public void Offered_buildings_can_be_built_and_upgraded_for_exactly_their_price(int level)
    {
        GiveLevelAndLots(level);
        var purchasableBuildings = buildings.RecordContainers.Select(static container => container.Data)
            .Where(static building => building.buildingType is BuildingType.DECORATION or BuildingType.RENT_HOUSE);
        foreach (var buildingKind in purchasableBuildings)
            for (var ownedCount = 0; IsOffered(buildingKind, ownedCount); ownedCount++)
            {
                var freeLotId = Player.City.GetFreeLotView();
                if (freeLotId is null)
                    return; // the city is full

                var newBuilding = BuyAndCompleteBuilding(buildingKind, freeLotId);
                UpgradeFully(newBuilding);
                Player.Status.level = level; // the experience for the building may have raised it
            }
    }

    /// <summary>Returns whether the game offers the player one more building of this kind.</summary>
    bool IsOffered(BuildingPathData buildingKind, int ownedCount) =>
        ownedCount < buildingKind.GetLimitsBuildingData(Player.Status, Player.City)?.amount
        && Player.Status.CheckRequirements(buildingKind.buildingsData[0].requirementsData, Player.City);

    /// <summary>Buys a building for exactly its price, and waits until it is finished.</summary>
    BuildingSaveData BuyAndCompleteBuilding(BuildingPathData buildingKind, string lotId)
    {
        var firstLevel = buildingKind.buildingsData[0];
        GiveExactAmounts(firstLevel.initialCost);
        var request = new CreateBuildingRequest { buildingConfigId = buildingKind.id, lotConfigId = lotId };
        var building = SendRequest<ResponsePostCreateBuilding>(PostPurchaseBuilding, request).buildingData!;
        AssertWalletIsEmpty();

        CompleteConstruction(building, firstLevel);
        return building;
    }

    [Theory]
    [MemberData(nameof(Levels))]
    public void Existing_buildings_can_be_repaired_and_upgraded_for_exactly_their_price(int level)
    {
        GiveLevelAndLots(level);
        foreach (var building in Player.City.buildingsData.ToArray())
        {
            // a ruin must be repaired before it can be upgraded
            var isRuin = building.cityBuildingStatus == BuildingStatus.BROKEN;
            if (isRuin && !TryRepair(building))
                continue;

            Player.Status.level = level; // the experience for the repair may have raised it
            UpgradeFully(building);
        }
    }

    /// <summary>Repairs a ruin for exactly its price, and waits until it can be used. Returns false if the game doesn't offer the repair yet.</summary>
    bool TryRepair(BuildingSaveData ruin)
    {
        var currentLevel = ruin.GetBuildingData()!;
        var isRepairOffered = Player.Status.CheckRequirements(currentLevel.requirementsData, Player.City);
        if (!isRepairOffered)
            return false;

        GiveExactAmounts(currentLevel.initialCost);
        SendRequest<ResponsePostRepairBuilding>(PostRepairBuilding, new RequestWithBuildingId { playerBuildingId = ruin.playerBuildingId });
        AssertWalletIsEmpty();
        CompleteConstruction(ruin, currentLevel);
        return true;
    }

    /// <summary>Waits until a new or repaired building is finished, and opens it for exactly the final part of its price.</summary>
    void CompleteConstruction(BuildingSaveData building, BuildingData currentLevel)
    {
        Now = building.endDateTime ?? Now;
        GiveCoinsAndGems(currentLevel.finalCost);
        SendRequest<ResponsePostCompleteBuilding>(PostCompleteBuilding,
            new CompleteOrUpgradeBuildingRequest { playerBuildingId = building.playerBuildingId, boughtHC = true });
        AssertWalletIsEmpty();
    }

    /// <summary>Upgrades a building level by level, as far as the player's level allows.</summary>
    void UpgradeFully(BuildingSaveData building)
    {
        while (FindPossibleUpgrade(building) is { } nextLevel)
        {
            // the next level requires all minor levels, the small upgrades within the current one
            while (building.IsDoingMinorLevels())
                BuyMinorLevels(building);
            Upgrade(building, nextLevel);
        }
    }

    /// <summary>Returns the building's next level; null if there is none, or if the player doesn't meet its requirements yet.</summary>
    BuildingData? FindPossibleUpgrade(BuildingSaveData building)
    {
        // only a building that is linked to its settings knows its next level
        LinkCityToSettings();
        var nextLevel = building.GetBuildingData()?.GetNextLevelBuilding()?.Data;
        if (nextLevel is null)
            return null;

        var unmetRequirement = Player.Status.GetUnmetUpgradeRequirement(nextLevel.requirementsData, Player.City);
        return unmetRequirement is null ? nextLevel : null;
    }

    /// <summary>Buys all minor levels up to the one that adds a slot to the building. If none of them adds a slot, buys only the next one.</summary>
    void BuyMinorLevels(BuildingSaveData building)
    {
        var currentLevel = building.GetBuildingData()!;
        var minorLevelWithSlot = currentLevel.GetMinorLevelForNextSlot(building.minorLevel);
        var isSlotAhead = minorLevelWithSlot > 0;
        var targetMinorLevel = isSlotAhead ? minorLevelWithSlot : building.minorLevel + 1;

        // the player pays for all of these levels together
        var boughtLevelCount = targetMinorLevel - building.minorLevel;
        GiveExactAmounts(currentLevel.minorLevel!.GetCumulativeCost(boughtLevelCount));
        SendRequest<ResponsePostMinorUpgradeBuilding>(PostMinorUpgradeBuilding,
            new UpgradeMinorLevelsRequest { playerBuildingId = building.playerBuildingId, targetLevel = targetMinorLevel });
        AssertWalletIsEmpty();
    }

    /// <summary>Upgrades a building to its next level. If this takes time, the player pays gems to end it at once.</summary>
    void Upgrade(BuildingSaveData building, BuildingData nextLevel)
    {
        // the player pays with coins, and with gems instead of the missing materials
        GiveCoinsAndGems(nextLevel.finalCost);
        var request = new CompleteOrUpgradeBuildingRequest { playerBuildingId = building.playerBuildingId, boughtHC = true };
        SendRequest<ResponsePostUpgradeBuilding>(PostUpgradeBuilding, request);
        AssertWalletIsEmpty();

        // without an end time, the upgrade is already finished
        if (building.endDateTime is null)
            return;

        // the player pays exactly the gems for the remaining time, and then completes the upgrade
        Wallet.Gems = settings.Economy.GetMinutesCostValue(building.endDateTime, Now);
        SendRequest<ResponsePostHurryUpBuilding>(PostHurryUpBuilding, new HurryUpBuildingRequest { playerBuildingId = building.playerBuildingId });
        AssertWalletIsEmpty();
        SendRequest<ResponsePostCompleteUpgradeBuilding>(PostCompleteUpgradeBuilding, request);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(7)]
    [InlineData(45)]
    [InlineData(89.9)]
    [InlineData(600)]
    [InlineData(10_000)]
    public void Bonus_on_city_income_costs_the_gem_price_shown_to_the_player(double elapsedMinutes)
    {
        // the pawnshop earns coins during the elapsed minutes
        GiveLevelAndLots(30);
        var pawnshopId = OpenBuilding("pawnshop_path", level: 5);
        Player.GetCityWithSettings(settings).GetBuildingSaveData(pawnshopId)!.collectDataStartTime = Now;
        Now = Now.AddMinutes(elapsedMinutes);

        // the game shows the income, and offers a bonus that multiplies it; the player has exactly the gems for this bonus
        var shownIncome = CalculateIncome();
        var shownBonus = settings.Economy.GetCollectAllRange(shownIncome.Coins)!;
        var gemsBefore = shownBonus.hcPrice;
        Wallet.Gems = gemsBefore;
        Wallet.Coins = 0;

        // the player buys the bonus two minutes later, when the income may have grown
        Now = Now.AddMinutes(2);
        var currentIncome = CalculateIncome();
        SendRequest<ResponsePostCollectAllBuildings>(PostBuildingCollectAll,
            new CollectCityIncomeRequest { paidBonus = CollectCityIncomeRequest.PaidByGems, shownCoins = shownIncome.Coins });

        // the bonus must multiply the current income
        Assert.Equal(CollectAllRange.ApplyBonus(currentIncome.Coins, shownBonus.hcMultiplier), Wallet.Coins);

        // the player must have paid the shown price, or nothing if there was no income
        var expectedPayment = shownIncome.HasIncome ? shownBonus.hcPrice : 0;
        Assert.Equal(expectedPayment, gemsBefore - Wallet.Gems);

        CollectableIncome CalculateIncome() =>
            CollectableIncome.CalculateTotal(Player.City.GetBuildingsIncomeData(), settings.Get<SettingsSquareStatueScriptable>().Data, Now);
    }

    [Theory]
    [MemberData(nameof(Levels))]
    public void Lots_and_parking_spots_can_be_bought_for_exactly_their_price(int level)
    {
        Player.Status.level = level;
        foreach (var lot in settings.Get<DatabaseLotsScriptable>().RecordContainers.Select(static lot => lot.Data))
        {
            var isForSale = !lot.locked && !Player.City.HasLotSaveData(lot.id) && Player.Status.CheckRequirements(lot.requirementsData);
            if (isForSale)
            {
                GiveExactAmounts(lot.costsData);
                SendRequest<ResponsePostBuyLot>(PostUnlockLot, new RequestWithLotId { lotConfigId = lot.id });
                AssertWalletIsEmpty();
            }
        }

        foreach (var spot in settings.Get<SettingsCityParkingSpotsScriptable>().Data.parkingSpotsData)
            if (Player.Status.CheckRequirements(spot.requirements))
            {
                GiveExactAmounts(spot.costs);
                SendRequest<ResponsePostParkingSpotBuy>(PostParkingSpotBuy, new { parkingSpotId = spot.id });
                AssertWalletIsEmpty();
            }
    }

    [Fact]
    public void Bus_tickets_can_be_bought_with_gems_and_used_for_city_visits()
    {
        var visitSettings = settings.Get<SettingsVisitCityScriptable>().Data;
        Player.Status.level = visitSettings.unlockLevel;
        foreach (var productId in visitSettings.ticketProductIds)
        {
            // buys some tickets; the player has exactly the gems that they cost
            var product = settings.Get<SettingsIAPStoreScriptable>().Data.storeData.GetProductByID(productId)!;
            Wallet.busTicket = 0;
            Wallet.Gems = (int)product.pricing.cost;
            SendRequest<GameResponseBase>(PostPurchaseStoreItem, new SendPurchaseRequest { gameProductId = productId });
            Assert.Equal(0, Wallet.Gems);

            // all of the tickets can be used
            var ticketsPerVisit = visitSettings.GetVisitCost().price;
            var visitCount = Wallet.busTicket / ticketsPerVisit;
            for (var visit = 0; visit < visitCount; visit++)
                Assert.NotNull(SendRequest<VisitCityResponse>(PostVisitCity, new VisitCityRequest()).cityVisit);
        }
    }
}

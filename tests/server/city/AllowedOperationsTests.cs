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
            .Where(static path => path.buildingType is BuildingType.DECORATION or BuildingType.RENT_HOUSE);
        foreach (var path in purchasableBuildings)
            for (var ownedCount = 0; IsOffered(path, ownedCount); ownedCount++)
            {
                if (Player.City.GetFreeLotView() is not { } freeLotId)
                    return;

                var firstLevel = path.buildingsData[0];
                GiveExactAmounts(firstLevel.initialCost);
                var building = SendRequest<ResponsePostCreateBuilding>(PostPurchaseBuilding,
                    new CreateBuildingRequest { buildingConfigId = path.id, lotConfigId = freeLotId }).buildingData!;
                AssertWalletIsEmpty();

                CompleteConstruction(building, firstLevel);
                UpgradeFully(building);
                Player.Status.level = level; // the experience for the building may have raised it
            }
    }

    /// <summary>Returns whether the game offers the player one more building of this kind.</summary>
    bool IsOffered(BuildingPathData path, int ownedCount) =>
        ownedCount < path.GetLimitsBuildingData(Player.Status, Player.City)?.amount
        && Player.Status.CheckRequirements(path.buildingsData[0].requirementsData, Player.City);

    [Theory]
    [MemberData(nameof(Levels))]
    public void Existing_buildings_can_be_repaired_and_upgraded_for_exactly_their_price(int level)
    {
        GiveLevelAndLots(level);
        foreach (var building in Player.City.buildingsData.ToArray())
        {
            if (building.cityBuildingStatus == BuildingStatus.BROKEN)
            {
                var currentLevel = building.GetBuildingData()!;
                if (!Player.Status.CheckRequirements(currentLevel.requirementsData, Player.City))
                    continue;

                GiveExactAmounts(currentLevel.initialCost);
                SendRequest<ResponsePostRepairBuilding>(PostRepairBuilding, new RequestWithBuildingId { playerBuildingId = building.playerBuildingId });
                AssertWalletIsEmpty();
                CompleteConstruction(building, currentLevel);
            }

            Player.Status.level = level; // the experience for the repair may have raised it
            UpgradeFully(building);
        }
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

    /// <summary>Upgrades a building as far as the player's level allows, with exactly the money needed for each step.</summary>
    void UpgradeFully(BuildingSaveData building)
    {
        while (FindPossibleUpgrade(building) is { } nextLevel)
        {
            while (building.IsDoingMinorLevels())
                BuyMinorLevels(building);
            Upgrade(building, nextLevel);
        }
    }

    /// <summary>Returns the building's next level; null if there is none, or if the player doesn't meet its requirements yet.</summary>
    BuildingData? FindPossibleUpgrade(BuildingSaveData building)
    {
        LinkCityToSettings();
        var nextLevel = building.GetBuildingData()?.GetNextLevelBuilding()?.Data;
        if (nextLevel is null)
            return null;

        var unmetRequirement = Player.Status.GetUnmetUpgradeRequirement(nextLevel.requirementsData, Player.City);
        return unmetRequirement is null ? nextLevel : null;
    }

    /// <summary>Buys all minor levels up to the next slot at once, as a button in the game does. If none of them adds a slot, buys only one.</summary>
    void BuyMinorLevels(BuildingSaveData building)
    {
        var currentLevel = building.GetBuildingData()!;
        var minorLevelOfNextSlot = currentLevel.GetMinorLevelForNextSlot(building.minorLevel);
        var targetMinorLevel = minorLevelOfNextSlot > 0 ? minorLevelOfNextSlot : building.minorLevel + 1;

        GiveExactAmounts(currentLevel.minorLevel!.GetCumulativeCost(targetMinorLevel - building.minorLevel));
        SendRequest<ResponsePostMinorUpgradeBuilding>(PostMinorUpgradeBuilding,
            new UpgradeMinorLevelsRequest { playerBuildingId = building.playerBuildingId, targetLevel = targetMinorLevel });
        AssertWalletIsEmpty();
    }

    /// <summary>Upgrades a building to its next level. If this takes time, ends it at once for gems.</summary>
    void Upgrade(BuildingSaveData building, BuildingData nextLevel)
    {
        var request = new CompleteOrUpgradeBuildingRequest { playerBuildingId = building.playerBuildingId, boughtHC = true };
        GiveCoinsAndGems(nextLevel.finalCost);
        SendRequest<ResponsePostUpgradeBuilding>(PostUpgradeBuilding, request);
        AssertWalletIsEmpty();
        if (building.endDateTime is not { } upgradeEnd)
            return;

        Wallet.Gems = settings.Economy.GetMinutesCostValue(upgradeEnd, Now);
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

        // the player has exactly the gems that the game asks for
        var shownIncome = CalculateIncome();
        var bonus = settings.Economy.GetCollectAllRange(shownIncome.Coins)!;
        Wallet.Coins = 0;
        Wallet.Gems = bonus.hcPrice;

        // the player decides two minutes later; the bonus also applies to the coins earned meanwhile, but they must not raise its price
        Now = Now.AddMinutes(2);
        var paidCoins = CalculateIncome().Coins;
        SendRequest<ResponsePostCollectAllBuildings>(PostBuildingCollectAll,
            new CollectCityIncomeRequest { paidBonus = CollectCityIncomeRequest.PaidByGems, shownCoins = shownIncome.Coins });
        Assert.Equal(CollectAllRange.ApplyBonus(paidCoins, bonus.hcMultiplier), Wallet.Coins);

        // without any income, the player doesn't pay for the bonus
        Assert.Equal(shownIncome.HasIncome ? 0 : bonus.hcPrice, Wallet.Gems);

        CollectableIncome CalculateIncome() =>
            CollectableIncome.CalculateTotal(Player.City.GetBuildingsIncomeData(), settings.Get<SettingsSquareStatueScriptable>().Data, Now);
    }

    [Theory]
    [MemberData(nameof(Levels))]
    public void Lots_and_parking_spots_can_be_bought_for_exactly_their_price(int level)
    {
        // buys each lot that the player can buy at this level
        Player.Status.level = level;
        foreach (var lot in settings.Get<DatabaseLotsScriptable>().RecordContainers.Select(static lot => lot.Data))
            if (!lot.locked && !Player.City.HasLotSaveData(lot.id) && Player.Status.CheckRequirements(lot.requirementsData))
            {
                GiveExactAmounts(lot.costsData);
                SendRequest<ResponsePostBuyLot>(PostUnlockLot, new RequestWithLotId { lotConfigId = lot.id });
                AssertWalletIsEmpty();
            }

        // buys each parking spot that the player can buy at this level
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
            // the player has exactly the gems that the tickets cost
            Wallet.busTicket = 0;
            Wallet.Gems = (int)settings.Get<SettingsIAPStoreScriptable>().Data.storeData.GetProductByID(productId)!.pricing.cost;
            SendRequest<GameResponseBase>(PostPurchaseStoreItem, new SendPurchaseRequest { gameProductId = productId });
            Assert.Equal(0, Wallet.Gems);

            // all of the tickets can be used
            var visitCount = Wallet.busTicket / visitSettings.GetVisitCost().price;
            for (var visit = 0; visit < visitCount; visit++)
                Assert.NotNull(SendRequest<VisitCityResponse>(PostVisitCity, new VisitCityRequest()).cityVisit);
        }
    }
}

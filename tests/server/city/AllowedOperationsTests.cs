using static Vantor.EndpointType;

namespace Tests.Server;

/// <summary>
/// Tests that the server accepts every action that the game offers, even if the player has exactly enough coins. A wrong refusal would interrupt the player.
/// </summary>
public sealed class AllowedOperationsTests : OperationsTest
{
    static readonly DatabaseBuildingsScriptable buildings = settings.Get<DatabaseBuildingsScriptable>();

    public static TheoryData<int> Levels => [1, 2, 4, 6, 8, 10, 13, 17, 22, 30, 50];

    PlayerWalletData Wallet => Player.Wallet;

    void SetLevel(int level)
    {
        Player.Status.level = level;
        Player.City.lotsData = [.. settings.Get<DatabaseLotsScriptable>().RecordContainers.Select(static lot => new LotSaveData { lotConfigId = lot.Data.id })];
        Player.AssignSettingsToCity(settings);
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
        Wallet.sc = costs.Sum(static cost => cost.currencySubType == CurrencyType.SC ? cost.price : 0);
        Wallet.hc = Wallet.GetMissingMaterialsAndScPrice(settings.Economy, costs, Player.Status.level);
    }

    void AssertWalletIsEmpty() => Assert.Equal((0, 0), (Wallet.sc, Wallet.hc));

    [Theory]
    [MemberData(nameof(Levels))]
    public void Offered_buildings_can_be_built_and_upgraded_for_exactly_their_price(int level)
    {
        SetLevel(level);
        foreach (var path in buildings.RecordContainers.Select(static container => container.Data)
            .Where(static path => path.buildingType is BuildingType.DECORATION or BuildingType.RENT_HOUSE))
        {
            var first = path.buildingsData[0];
            for (var count = 0; count < path.GetLimitsBuildingData(Player.Status, Player.City)?.amount
                && Player.Status.CheckRequirements(first.requirementsData, Player.City); count++)
            {
                if (Player.City.GetFreeLotView() is not { } lotConfigId)
                    return;
                GiveExactAmounts(first.initialCost);
                var building = SendRequest<ResponsePostCreateBuilding>(PostPurchaseBuilding,
                    new CreateBuildingRequest { buildingConfigId = path.id, lotConfigId = lotConfigId }).buildingData!;
                AssertWalletIsEmpty();
                Now = building.endDateTime ?? Now;
                GiveCoinsAndGems(first.finalCost);
                SendRequest<ResponsePostCompleteBuilding>(PostCompleteBuilding,
                    new CompleteOrUpgradeBuildingRequest { playerBuildingId = building.playerBuildingId, boughtHC = true });
                AssertWalletIsEmpty();
                UpgradeFully(building);
                Player.Status.level = level;
            }
        }
    }

    /// <summary>Upgrades a building as far as the player's level allows, with exactly the money needed for each step.</summary>
    void UpgradeFully(BuildingSaveData building)
    {
        var request = new CompleteOrUpgradeBuildingRequest { playerBuildingId = building.playerBuildingId, boughtHC = true };
        while (Player.AssignSettingsToCity(settings).GetBuildingSaveData(building.playerBuildingId)!.GetBuildingData() is { } data
            && data.GetNextLevelBuilding()?.Data is { } next
            && Player.Status.GetUnmetUpgradeRequirement(next.requirementsData, Player.City) is null)
        {
            while (building.IsDoingMinorLevels())
            {
                // buys all small upgrades (minor levels) up to the next slot at once, as a button in the game does
                var target = data.GetMinorLevelForNextSlot(building.minorLevel) is > 0 and var slot ? slot : building.minorLevel + 1;
                GiveExactAmounts(data.minorLevel!.GetCumulativeCost(target - building.minorLevel));
                SendRequest<ResponsePostMinorUpgradeBuilding>(PostMinorUpgradeBuilding,
                    new UpgradeMinorLevelsRequest { playerBuildingId = building.playerBuildingId, targetLevel = target });
                AssertWalletIsEmpty();
            }
            GiveCoinsAndGems(next.finalCost);
            SendRequest<ResponsePostUpgradeBuilding>(PostUpgradeBuilding, request);
            AssertWalletIsEmpty();
            if (building.endDateTime is { } end)
            {
                Wallet.hc = settings.Economy.GetMinutesCostValue(end, Now);
                SendRequest<ResponsePostHurryUpBuilding>(PostHurryUpBuilding, new HurryUpBuildingRequest { playerBuildingId = building.playerBuildingId });
                AssertWalletIsEmpty();
                SendRequest<ResponsePostCompleteUpgradeBuilding>(PostCompleteUpgradeBuilding, request);
            }
        }
    }

    [Theory]
    [MemberData(nameof(Levels))]
    public void Existing_buildings_can_be_repaired_and_upgraded_for_exactly_their_price(int level)
    {
        SetLevel(level);
        foreach (var building in Player.City.buildingsData.ToArray())
        {
            if (building.cityBuildingStatus == BuildingStatus.BROKEN)
            {
                var data = building.GetBuildingData()!;
                if (!Player.Status.CheckRequirements(data.requirementsData, Player.City))
                    continue;
                GiveExactAmounts(data.initialCost);
                SendRequest<ResponsePostRepairBuilding>(PostRepairBuilding, new RequestWithBuildingId { playerBuildingId = building.playerBuildingId });
                AssertWalletIsEmpty();
                Now = building.endDateTime ?? Now;
                GiveCoinsAndGems(data.finalCost);
                SendRequest<ResponsePostCompleteBuilding>(PostCompleteBuilding,
                    new CompleteOrUpgradeBuildingRequest { playerBuildingId = building.playerBuildingId, boughtHC = true });
                AssertWalletIsEmpty();
            }
            Player.Status.level = level;
            UpgradeFully(building);
        }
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
        SetLevel(30);
        var shop = OpenBuilding("pawnshop_path", level: 5);
        Player.AssignSettingsToCity(settings).GetBuildingSaveData(shop)!.collectDataStartTime = Now;
        Now = Now.AddMinutes(elapsedMinutes);
        var shown = Sum();
        var range = settings.Economy.GetCollectAllRange(shown.Coins)!;
        (Wallet.sc, Wallet.hc) = (0, range.hcPrice);
        // sends the request two minutes later; the coins earned meanwhile must not raise the price
        Now = Now.AddMinutes(2);
        var coins = Sum().Coins;
        SendRequest<ResponsePostCollectAllBuildings>(PostBuildingCollectAll,
            new CollectCityIncomeRequest { paidBonus = CollectCityIncomeRequest.PaidByGems, shownCoins = shown.Coins });
        Assert.Equal((CollectAllRange.ApplyBonus(coins, range.hcMultiplier), shown.HasIncome ? 0 : range.hcPrice), (Wallet.sc, Wallet.hc));

        CollectableIncome Sum() =>
            CollectableIncome.CalculateTotal(Player.City.GetBuildingsIncomeData(), settings.Get<SettingsSquareStatueScriptable>().Data, Now);
    }

    [Theory]
    [MemberData(nameof(Levels))]
    public void Lots_and_parking_spots_can_be_bought_for_exactly_their_price(int level)
    {
        Player.Status.level = level;
        foreach (var lot in settings.Get<DatabaseLotsScriptable>().RecordContainers.Select(static lot => lot.Data))
            if (!lot.locked && !Player.City.HasLotSaveData(lot.id) && Player.Status.CheckRequirements(lot.requirementsData))
            {
                GiveExactAmounts(lot.costsData);
                SendRequest<ResponsePostBuyLot>(PostUnlockLot, new RequestWithLotId { lotConfigId = lot.id });
                AssertWalletIsEmpty();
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
        var visits = settings.Get<SettingsVisitCityScriptable>().Data;
        Player.Status.level = visits.unlockLevel;
        foreach (var id in visits.ticketProductIds)
        {
            Wallet.busTicket = 0;
            Wallet.hc = (int)settings.Get<SettingsIAPStoreScriptable>().Data.storeData.GetProductByID(id)!.pricing.cost;
            SendRequest<GameResponseBase>(PostPurchaseStoreItem, new SendPurchaseRequest { gameProductId = id });
            Assert.Equal(0, Wallet.hc);
            for (var rides = Wallet.busTicket / visits.GetVisitCost().price; rides > 0; rides--)
                Assert.NotNull(SendRequest<VisitCityResponse>(PostVisitCity, new VisitCityRequest()).cityVisit);
        }
    }
}

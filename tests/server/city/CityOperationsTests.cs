using static Vantor.EndpointType;

namespace Tests.Server;

public sealed class CityOperationsTests : OperationsTest
{
    const string FreeLot = "26_lot", SecondFreeLot = "27_lot", LotForSale = "29_lot";

    BuildingSaveData CompleteRepair(string buildingConfigId)
    {
        var building = GetBuilding(buildingConfigId);
        SendRequest<ResponsePostRepairBuilding>(PostRepairBuilding, new { building.playerBuildingId });
        Now = building.endDateTime ?? Now;
        return SendRequest<ResponsePostCompleteBuilding>(PostCompleteBuilding, new { building.playerBuildingId }).buildingData!;
    }

    BuildingSaveData CompleteBuilding(string buildingConfigId, string lotConfigId)
    {
        var building = SendRequest<ResponsePostCreateBuilding>(PostPurchaseBuilding, new { buildingConfigId, lotConfigId }).buildingData!;
        Now = building.endDateTime ?? Now;
        return SendRequest<ResponsePostCompleteBuilding>(PostCompleteBuilding, new { building.playerBuildingId }).buildingData!;
    }

    /// <summary>Sends the same request twice, and checks that the second one changes nothing.</summary>
    void AssertRepeatChangesNothing<T>(EndpointType endpoint, object body)
    {
        SendRequest<T>(endpoint, body);
        var before = GameJson.Serialize(Player.ReadMainRecords(Now));
        SendRequest<T>(endpoint, body);
        Assert.Equal(before, GameJson.Serialize(Player.ReadMainRecords(Now)));
    }

    [Fact]
    public void Broken_building_can_be_used_after_its_repair_is_paid_and_finished()
    {
        var (coins, experience) = (Player.Wallet.sc, Player.Status.experience);
        var pawnshop = GetBuilding("pawnshop_path");
        AssertRepeatChangesNothing<ResponsePostRepairBuilding>(PostRepairBuilding, new { pawnshop.playerBuildingId });
        Assert.Equal((BuildingStatus.BUILDING, 1), (pawnshop.cityBuildingStatus, pawnshop.level));
        Assert.Equal(coins - pawnshop.GetBuildingData()!.initialCost[0].price, Player.Wallet.sc);
        AssertRefused(PostCompleteBuilding, new { pawnshop.playerBuildingId });

        Now = pawnshop.endDateTime!.Value.AddSeconds(-0.9);
        AssertRepeatChangesNothing<ResponsePostCompleteBuilding>(PostCompleteBuilding, new { pawnshop.playerBuildingId });
        Assert.Equal((BuildingStatus.NORMAL, null), (pawnshop.cityBuildingStatus, pawnshop.endDateTime));
        Assert.True(Player.Status.experience > experience || Player.Status.level > 1);
        Assert.True(pawnshop.nwValue > 0 && Player.Status.cityBuildingNetworth >= pawnshop.nwValue);
    }

    [Fact]
    public void Building_missing_from_the_settings_does_not_affect_other_buildings()
    {
        Player.City.buildingsData.Insert(0,
            new() { playerBuildingId = "old", buildingConfigId = "old_path", cityBuildingStatus = BuildingStatus.NORMAL, lotConfigId = FreeLot, level = 1 });
        var pawnshop = CompleteRepair("pawnshop_path");
        Now = Now.AddHours(1);
        SendRequest<ResponsePostCollectAllBuildings>(PostBuildingCollectAll, new object());
        SendRequest<ResponseGetUpgradeMaintenances>(GetUpdateMaintenances);
        Assert.Equal((BuildingStatus.NORMAL, Now), (pawnshop.cityBuildingStatus, pawnshop.collectDataStartTime));
        Assert.Throws<ApiException>(() => Player.GetUsableBuilding(BuildingType.NONE, "old", settings, "another_path"));
    }

    [Fact]
    public void Building_income_is_paid_for_whole_periods_up_to_a_limit()
    {
        var pawnshop = CompleteRepair("pawnshop_path");
        var income = pawnshop.GetBuildingData()!.collectData!;
        AssertRefused(PostCollectBuilding, new { pawnshop.playerBuildingId });

        var coins = Player.Wallet.sc;
        Now = Now.AddMinutes(2.5 * income.timeMin);
        SendRequest<ResponsePostCollectBuilding>(PostCollectBuilding, new { pawnshop.playerBuildingId });
        Assert.Equal(coins + 2 * (int)income.amount, Player.Wallet.sc);
        AssertRefused(PostCollectBuilding, new { pawnshop.playerBuildingId });

        Now = Now.AddMinutes(0.6 * income.timeMin);
        SendRequest<ResponsePostCollectBuilding>(PostCollectBuilding, new { pawnshop.playerBuildingId });
        Assert.Equal(coins + 3 * (int)income.amount, Player.Wallet.sc);

        Now = Now.AddDays(9);
        SendRequest<ResponsePostCollectBuilding>(PostCollectBuilding, new { pawnshop.playerBuildingId });
        Assert.Equal(coins + 3 * (int)income.amount + pawnshop.GetCapCollectValue(), Player.Wallet.sc);

        // upgrades the building while income is waiting; the income must be paid out, because its periods are longer on the next level
        GiveLevelAndMoney();
        SendRequest<object>(PostMinorUpgradeBuilding, new { pawnshop.playerBuildingId, targetLevel = pawnshop.GetBuildingData()!.GetLastMinorLevel() });
        SendRequest<object>(PostUpgradeBuilding, new { pawnshop.playerBuildingId });
        Now = Now.AddMinutes(2.5 * income.timeMin);
        var (coinsBefore, waiting) = (Player.Wallet.sc, pawnshop.GetCurrentCollectValue(Now)!.Value);
        AssertRepeatChangesNothing<ResponsePostCompleteUpgradeBuilding>(PostCompleteUpgradeBuilding, new { pawnshop.playerBuildingId });
        Assert.Equal((2, coinsBefore + waiting), (pawnshop.level, Player.Wallet.sc));
        Assert.True(waiting > 0);
    }

    [Fact]
    public void Coins_stay_at_the_maximum_amount_when_income_exceeds_it()
    {
        var pawnshop = CompleteRepair("pawnshop_path");
        Now = Now.AddDays(1);
        Player.Wallet.sc = PlayerWalletData.MaxAmount - 1;
        SendRequest<ResponsePostCollectBuilding>(PostCollectBuilding, new { pawnshop.playerBuildingId });
        Now = Now.AddDays(1);
        SendRequest<ResponsePostCollectAllBuildings>(PostBuildingCollectAll, new { paidBonus = "hc" });
        Assert.Equal(PlayerWalletData.MaxAmount, Player.Wallet.sc);
    }

    [Fact]
    public void Storage_level_can_be_upgraded_only_after_all_its_minor_levels()
    {
        GiveLevelAndMoney();
        var (storage, storageLimit) = (GetBuilding("deposit_path"), Player.Inventory.itemsLimitCount);
        AssertRefused(PostUpgradeBuilding, new { storage.playerBuildingId });
        AssertRefused(PostMinorUpgradeBuilding, new { storage.playerBuildingId, targetLevel = 11 });
        var coins = Player.Wallet.sc;
        AssertRepeatChangesNothing<ResponsePostMinorUpgradeBuilding>(PostMinorUpgradeBuilding, new { storage.playerBuildingId, targetLevel = 4 });
        SendRequest<ResponsePostMinorUpgradeBuilding>(PostMinorUpgradeBuilding, new { storage.playerBuildingId, targetLevel = int.MinValue });
        Assert.Equal((4, storageLimit + 2), (storage.minorLevel, Player.Inventory.itemsLimitCount));
        Assert.Equal(coins - 4 * storage.GetBuildingData()!.minorLevel!.costData[0].price, Player.Wallet.sc);

        SendRequest<ResponsePostMinorUpgradeBuilding>(PostMinorUpgradeBuilding, new { storage.playerBuildingId, targetLevel = 10 });
        AssertRepeatChangesNothing<ResponsePostUpgradeBuilding>(PostUpgradeBuilding, new { storage.playerBuildingId });
        Assert.Equal((1, 10), (storage.level, storage.minorLevel));
        AssertRefused(PostCompleteUpgradeBuilding, new { storage.playerBuildingId });
        Now = storage.endDateTime!.Value;
        AssertRepeatChangesNothing<ResponsePostCompleteUpgradeBuilding>(PostCompleteUpgradeBuilding, new { storage.playerBuildingId });
        Assert.Equal((2, 0, null), (storage.level, storage.minorLevel, storage.endDateTime));
        var level = storage.GetBuildingData()!;
        Assert.Equal(((int)level.GetBenefitValue(0, BenefitType.SLOTS), (int)level.GetBenefitValue(0, BenefitType.MATERIALSLOTS)),
            (Player.Inventory.itemsLimitCount, Player.Wallet.materialsWallet.materialsLimitCount));
    }

    [Fact]
    public void Statue_pays_net_worth_once_per_period_however_it_is_collected()
    {
        GiveLevelAndMoney();
        var square = GetBuilding("statue_square_path");
        square.cityBuildingStatus = BuildingStatus.NORMAL;
        Player.Get<CollectionsRecord>().collections.Add(new() { collectionId = "garage_band", timesCompleted = 2 });
        var placement = new { statueConfigId = "garage_band", placementBuildingId = square.playerBuildingId };
        SendRequest<object>(PostAddSquareStatueBuilding, placement);
        foreach (var operation in (EndpointType[])[PostCollectSquareStatueBuilding, PostBuildingCollectAll, PostRemoveSquareStatueBuilding])
        {
            Now = square.endDateTime!.Value.AddSeconds(1);
            var worth = Player.Status.statueSquareNetWorth;
            Player.Status.levelNetworth = 0;
            SendRequest<object>(operation, placement);
            Assert.True(Player.Status.levelNetworth > 0, "the statue's income has not raised the net worth level");
            var earned = Player.Status.statueSquareNetWorth;
            Assert.True(earned > worth);
            SendRequest<object>(PostBuildingCollectAll, placement);
            Assert.Equal(earned, Player.Status.statueSquareNetWorth);
        }
    }

    [Fact]
    public void Replaced_vehicle_on_a_parking_spot_returns_to_the_storage()
    {
        GiveLevelAndMoney();
        SendRequest<object>(PostParkingSpotBuy, new { parkingSpotId = "1_parking_spot" });
        RuntimeItemData[] cars = [GiveItem("red_roadster"), GiveItem("town_scooter")];
        foreach (var car in cars)
            SendRequest<object>(PostParkingSpotAddItem, new { car.playerItemId, parkingSpotId = "1_parking_spot" });
        Assert.Contains(cars[0], Player.Inventory.itemsData);
    }

    [Fact]
    public void Gems_can_finish_an_upgrade_but_a_used_up_ad_cannot()
    {
        MarkAllAdsWatched();
        GiveLevelAndMoney();
        var storage = GetBuilding("deposit_path");
        SendRequest<ResponsePostMinorUpgradeBuilding>(PostMinorUpgradeBuilding, new { storage.playerBuildingId, targetLevel = 10 });
        var cost = storage.GetBuildingData()!.GetNextLevelBuilding()!.Data.finalCost;
        (Player.Wallet.sc, Player.Wallet.hc) = (cost[0].price - 40, 1000);
        AssertRefused(PostUpgradeBuilding, new { storage.playerBuildingId });
        SendRequest<ResponsePostUpgradeBuilding>(PostUpgradeBuilding, new { storage.playerBuildingId, boughtHC = true });
        Assert.Equal((0, 999), (Player.Wallet.sc, Player.Wallet.hc));

        storage.endDateTime = Now.AddHours(1);
        AssertRefused(PostHurryUpBuilding, new { storage.playerBuildingId, watchedAd = true });
        Assert.Equal((Now.AddHours(1), 0), (storage.endDateTime, storage.hurryUpAds));
        var price = settings.Economy.GetMinutesCostValue(storage.endDateTime, Now);
        AssertRepeatChangesNothing<ResponsePostHurryUpBuilding>(PostHurryUpBuilding, new { storage.playerBuildingId });
        Assert.Equal((Now, 1, price), (storage.endDateTime, storage.hurryUpHC, storage.hurryUpHcTotalSpent));
        Assert.Equal(999 - price, Player.Wallet.hc);

        // shortens the construction of a statue square, which also has an end time
        var square = GetBuilding("statue_square_path");
        (square.cityBuildingStatus, square.endDateTime) = (BuildingStatus.BUILDING, Now.AddMinutes(5));
        SendRequest<ResponsePostHurryUpBuilding>(PostHurryUpBuilding, new { square.playerBuildingId });
        Assert.Equal(Now, square.endDateTime);
    }

    [Fact]
    public void Decorations_are_bought_stored_and_placed_again()
    {
        GiveLevelAndMoney();
        var city = Player.City;
        AssertRepeatChangesNothing<ResponsePostCreateBuilding>(PostPurchaseBuilding,
            new { buildingConfigId = "decoration_recreation_path", lotConfigId = FreeLot });
        var lane = CompleteBuilding("decoration_recreation_path", FreeLot);
        AssertRepeatChangesNothing<ResponsePostArchiveBuilding>(PostArchiveBuilding, new { lane.playerBuildingId });
        Assert.False(city.CheckLotIsInUse(FreeLot));
        Assert.Equal(1, city.GetHighestMajorLevel("decoration_recreation_path"));

        var house = CompleteBuilding("rent_house_cottage_path", FreeLot);
        AssertRefused(PostUnarchiveBuilding, new { lane.playerBuildingId, lotConfigId = FreeLot });
        var back = SendRequest<ResponsePostUnarchiveBuilding>(PostUnarchiveBuilding, new { lane.playerBuildingId, lotConfigId = SecondFreeLot });
        Assert.Equal((SecondFreeLot, 0), (back.buildingData!.lotConfigId, back.archivedBuildingsData.Count));

        Now = Now.AddDays(1);
        SendRequest<PlayerData>(GetPlayerGameState);
        var (coins, cap) = (Player.Wallet.sc, house.GetCapCollectValue()!.Value);
        SendRequest<ResponsePostCollectAllBuildings>(PostBuildingCollectAll, new { paidBonus = "hc" });
        Assert.Equal((coins + 2 * cap, 100_000 - settings.Economy.GetCollectAllRange(cap)!.hcPrice), (Player.Wallet.sc, Player.Wallet.hc));
        AssertRepeatChangesNothing<ResponsePostCollectAllBuildings>(PostBuildingCollectAll, new { paidBonus = "hc" });

        Now = Now.AddDays(1);
        SendRequest<PlayerData>(GetPlayerGameState);
        coins = Player.Wallet.sc;
        AssertRepeatChangesNothing<ResponsePostArchiveBuilding>(PostArchiveBuilding, new { house.playerBuildingId });
        Assert.Equal(coins + cap, Player.Wallet.sc);
    }

    [Fact]
    public void Buying_the_same_lot_twice_charges_the_player_once()
    {
        Player.Status.level = 10;
        var coins = Player.Wallet.sc;
        AssertRepeatChangesNothing<ResponsePostBuyLot>(PostUnlockLot, new { lotConfigId = LotForSale });
        Assert.True(Player.City.HasLotSaveData(LotForSale) && Player.Wallet.sc < coins);
    }

    public static TheoryData<string, EndpointType, Func<CityOperationsTests, object>> Violations => new()
    {
        { "repairing an unknown building", PostRepairBuilding, static _ => new { playerBuildingId = "nobody's" } },
        { "a repair that the player can't pay", PostRepairBuilding,
            static test => test.CreateRequest(wallet => wallet.sc = 10, test.GetBuilding("pawnshop_path")) },
        { "a repair before its level", PostRepairBuilding, static test => new { test.GetBuilding("airport_path").playerBuildingId } },
        { "a lot before its level", PostUnlockLot, static test => new { lotConfigId = settings.Get<DatabaseLotsScriptable>().RecordContainers
            .Last(lot => !test.Player.City.HasLotSaveData(lot.Data.id)).Data.id } },
        { "a lot that does not exist", PostUnlockLot, static _ => new { lotConfigId = "0_lot" } },
        { "building on a lot that is for sale", PostPurchaseBuilding, static _ => new { buildingConfigId = "decoration_flowers_path", lotConfigId = LotForSale } },
        { "building on a lot in use", PostPurchaseBuilding, static _ => new { buildingConfigId = "decoration_flowers_path", lotConfigId = "1_lot" } },
        { "a second storage", PostPurchaseBuilding, static _ => new { buildingConfigId = "deposit_path", lotConfigId = FreeLot } },
        { "more flower beds than allowed", PostPurchaseBuilding, static test =>
        {
            test.CompleteBuilding("decoration_flowers_path", FreeLot);
            test.CompleteBuilding("decoration_flowers_path", SecondFreeLot);
            return new { buildingConfigId = "decoration_flowers_path", lotConfigId = "28_lot" };
        } },
        { "more flower beds than allowed, with one put away", PostPurchaseBuilding, static test =>
        {
            var first = test.CompleteBuilding("decoration_flowers_path", FreeLot);
            test.CompleteBuilding("decoration_flowers_path", SecondFreeLot);
            test.SendRequest<ResponsePostArchiveBuilding>(PostArchiveBuilding, new { first.playerBuildingId });
            return new { buildingConfigId = "decoration_flowers_path", lotConfigId = FreeLot };
        } },
        { "upgrading a ruin", PostMinorUpgradeBuilding, static test => new { test.GetBuilding("pawnshop_path").playerBuildingId, targetLevel = 1 } },
        { "income of a ruin", PostCollectBuilding, static test =>
        {
            test.Now = test.Now.AddDays(1);
            return new { test.GetBuilding("pawnshop_path").playerBuildingId };
        } },
        { "putting the storage away", PostArchiveBuilding, static test => new { test.GetBuilding("deposit_path").playerBuildingId } },
        { "a statue of an incomplete collection", PostAddSquareStatueBuilding, static test => test.CreateStatueRequest("garage_band", timesCompleted: 0) },
        { "a monument on a square", PostAddSquareStatueBuilding, static test => test.CreateStatueRequest("lost_temple", timesCompleted: 1) },
        { "repairing a monument too early", PosRepairStatueBuilding, static test => new { test.Player.City.statuesData[0].playerBuildingId } },
        { "parking where the player owns no spot", PostParkingSpotAddItem, static test =>
            new { test.GiveItem("town_scooter").playerItemId, parkingSpotId = "1_parking_spot" } },
        { "parking a guitar", PostParkingSpotAddItem, static test =>
        {
            test.Player.City.parkingSpotsSaveData.Add(new() { id = "1_parking_spot" });
            return new { test.Player.Inventory.itemsData[0].playerItemId, parkingSpotId = "1_parking_spot" };
        } },
        { "a visit before its level", PostVisitCity, static test => test.CreateRequest(static _ => { }) },
        { "a bus ride without a ticket", PostVisitCity, static test =>
        {
            test.Player.Status.level = 4;
            return test.CreateRequest(wallet => wallet.busTicket = 0);
        } },
    };

    [Theory]
    [MemberData(nameof(Violations), DisableDiscoveryEnumeration = true)]
    public void City_requests_that_break_the_rules_are_refused(string violation, EndpointType endpoint, Func<CityOperationsTests, object> createBody)
    {
        var body = createBody(this);
        Assert.True(Record.Exception(() => SendRequest<object>(endpoint, body)) is ApiException, violation);
    }

    object CreateRequest(Action<PlayerWalletData> changeWallet, BuildingSaveData? building = null)
    {
        changeWallet(Player.Wallet);
        return new { playerBuildingId = building?.playerBuildingId ?? "" };
    }

    object CreateStatueRequest(string statueConfigId, int timesCompleted)
    {
        var square = GetBuilding("statue_square_path");
        square.cityBuildingStatus = BuildingStatus.NORMAL;
        Player.Get<CollectionsRecord>().collections.Add(new() { collectionId = statueConfigId, timesCompleted = timesCompleted });
        return new { statueConfigId, placementBuildingId = square.playerBuildingId };
    }

    [Fact]
    public void Statue_placed_on_a_second_square_is_removed_from_the_first()
    {
        var body = CreateStatueRequest("garage_band", timesCompleted: 2);
        AssertRepeatChangesNothing<ResponsePostAddSquareStatueBuilding>(PostAddSquareStatueBuilding, body);
        var first = GetBuilding("statue_square_path");
        AssertRefused(PostCollectSquareStatueBuilding, new { placementBuildingId = first.playerBuildingId });
        Now = first.endDateTime!.Value.AddSeconds(1);
        Player.Status.levelNetworth = 0;
        SendRequest<ResponsePostCollectSquareStatueBuilding>(PostCollectSquareStatueBuilding, new { placementBuildingId = first.playerBuildingId });
        // the statue must have raised the player's net worth, and with it the net worth level
        Assert.Equal((35, true), (Player.Status.statueSquareNetWorth, Player.Status.levelNetworth > 0));

        var second = Player.City.buildingsData.Last(static building => building.buildingType == BuildingType.STATUE_SQUARE);
        second.cityBuildingStatus = BuildingStatus.NORMAL;
        var response = SendRequest<ResponsePostAddSquareStatueBuilding>(PostAddSquareStatueBuilding,
            new { statueConfigId = "garage_band", placementBuildingId = second.playerBuildingId });
        Assert.Equal(second.playerBuildingId, Assert.Single(response.statueSquareData).placementBuildingId);
        Assert.Null(first.endDateTime);
        AssertRepeatChangesNothing<ResponsePostRemoveSquareStatueBuilding>(PostRemoveSquareStatueBuilding,
            new { placementBuildingId = second.playerBuildingId });
    }

    [Fact]
    public void Vehicles_move_between_storage_and_parking_spot()
    {
        GiveLevelAndMoney();
        AssertRepeatChangesNothing<ResponsePostParkingSpotBuy>(PostParkingSpotBuy, new { parkingSpotId = "1_parking_spot" });
        var car = GiveItem("town_scooter");
        AssertRepeatChangesNothing<ResponsePostParkingSpotAddItem>(PostParkingSpotAddItem, new { car.playerItemId, parkingSpotId = "1_parking_spot" });
        Assert.DoesNotContain(car, Player.Inventory.itemsData);
        Assert.True(Player.Status.cityParkingSpotsNetworth > 0);
        AssertRepeatChangesNothing<ResponsePostParkingSpotRemoveItem>(PostParkingSpotRemoveItem, new { parkingSpotId = "1_parking_spot" });
        Assert.Contains(car, Player.Inventory.itemsData);
    }

    [Fact]
    public void City_damage_appears_over_time_and_can_be_repaired()
    {
        GiveLevelAndMoney();
        var house = CompleteBuilding("rent_house_cottage_path", FreeLot);
        var damage = SendRequest<ResponseGetUpgradeMaintenances>(GetUpdateMaintenances).playerCityMaintenance;
        Assert.All([damage.rentHouse.nextOccurrence, damage.statueSquare.nextOccurrence, damage.roadTrash.nextOccurrence], next => Assert.True(next > Now));
        Assert.Equal((house.playerBuildingId, BuildingStatus.MAINTENANCE), (damage.rentHouse.activeMaintenance![0].id, house.cityBuildingStatus));

        // collects from a damaged house and archives it, as the game may do before it learns of the damage
        Now = Now.AddMinutes(20);
        var coins = Player.Wallet.sc;
        SendRequest<ResponsePostCollectBuilding>(PostCollectBuilding, new { house.playerBuildingId });
        Assert.True(Player.Wallet.sc > coins);
        SendRequest<ResponsePostArchiveBuilding>(PostArchiveBuilding, new { house.playerBuildingId });
        SendRequest<ResponsePostUnarchiveBuilding>(PostUnarchiveBuilding, new { house.playerBuildingId, lotConfigId = SecondFreeLot });
        Assert.Equal(BuildingStatus.MAINTENANCE, house.cityBuildingStatus);
        AssertRepeatChangesNothing<ResponsePostRepairPlayerRoadMaintenance>(PostRepairPlayerCityMaintenance,
            new { cityMaintenanceId = house.playerBuildingId });
        Assert.Equal(BuildingStatus.NORMAL, house.cityBuildingStatus);

        for (var day = 0; day < 9; day++, Now = Now.AddDays(1))
            SendRequest<ResponseGetUpgradeMaintenances>(GetUpdateMaintenances);
        var trash = damage.roadTrash.activeMaintenance!;
        Assert.Equal(6, trash.Select(static repair => repair.id).Distinct().Count());
        AssertRepeatChangesNothing<ResponsePostRepairPlayerRoadMaintenance>(PostRepairPlayerCityMaintenance, new { cityMaintenanceId = trash[2].id });
        Assert.Equal(5, damage.roadTrash.activeMaintenance!.Length);

        // repairs something when the next damage is already overdue; the response must contain dates in the future
        Now = Now.AddDays(9);
        damage = SendRequest<ResponsePostRepairPlayerRoadMaintenance>(PostRepairPlayerCityMaintenance,
            new { cityMaintenanceId = trash[3].id }).playerCityMaintenance;
        Assert.All([damage.rentHouse.nextOccurrence, damage.statueSquare.nextOccurrence, damage.roadTrash.nextOccurrence], next => Assert.True(next > Now));
    }

    [Fact]
    public void Level_up_rewards_are_listed_at_once_but_paid_only_when_collected()
    {
        GiveLevelAndMoney();
        var levels = settings.Get<SettingsPlayerLevelScriptable>().Data;
        Player.Status.level = 19;
        var trash = Player.Get<PlayerCityMaintenanceData>().roadTrash.activeMaintenance =
            [new() { id = "3", costReward = "road_small", trashType = RoadTrashMaintenanceType.BOAT },
                new() { id = "7", costReward = "road_small", trashType = RoadTrashMaintenanceType.BOAT }];
        var gems = Player.Wallet.hc;
        for (var level = 20; level <= 21; level++)
        {
            Player.Status.experience = levels.GetCurrentLevelXPMinMax(level - 1).Max - 1;
            var response = SendRequest<ResponsePostRepairPlayerRoadMaintenance>(PostRepairPlayerCityMaintenance,
                new { cityMaintenanceId = trash[level - 20].id });
            Assert.Equal((level, gems), (Player.Status.level, Player.Wallet.hc));
            Assert.Equal(levels.GetRewards(level), response.rewardsData);
        }
        Assert.Equal([20, 21], SendRequest<PlayerData>(GetPlayerGameState).owedLevels.levels);

        // collects the rewards twice: the first request pays for both levels, the second one pays nothing
        foreach (var paid in (RewardValueData[][])[[.. levels.GetRewards(20), .. levels.GetRewards(21)], []])
        {
            Assert.Equal(paid, SendRequest<LevelUpResponse>(PostCollectLevelUpReward, new CollectLevelRewardRequest()).collectedRewards);
            gems += paid.Where(static reward => reward.rewardSubType == CurrencyType.HC).Sum(static reward => reward.value);
            Assert.Equal(gems, Player.Wallet.hc);
        }
    }

    [Fact]
    public void Visited_cities_differ_and_look_the_same_on_the_next_visit()
    {
        (Player.Status.level, Player.Wallet.busTicket) = (4, 100);
        var ids = SendRequest<VisitPlayerListResponse>(GetVisitPlayerList).userIds;
        var cities = ids.ConvertAll(id => SendRequest<VisitCityResponse>(PostVisitCity, new { playerId = id }).cityVisit!);
        Assert.True(ids.Count >= 3);
        Assert.Equal(ids.Count, cities.Select(static visit => GameJson.Serialize(visit.playerCity)).Distinct().Count());
        Assert.Equal(GameJson.Serialize(cities[0].playerCity),
            GameJson.Serialize(SendRequest<VisitCityResponse>(PostVisitCity, new { playerId = ids[0] }).cityVisit!.playerCity));
        Assert.Equal(99 - ids.Count, Player.Wallet.busTicket);
        Assert.All(cities, static visit =>
        {
            Assert.Contains(visit.playerCity.buildingsData, static building => building.buildingType is BuildingType.DECORATION or BuildingType.RENT_HOUSE);
            Assert.True(visit is { networth: > 0, maintenancePoints.Length: > 0 });
        });
    }
}

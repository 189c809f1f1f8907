using static Vantor.EndpointType;

namespace Tests.Server;

public sealed class CityOperationsTests : OperationsTest
{
    const string FreeLot = "26_lot", SecondFreeLot = "27_lot", LotForSale = "29_lot";
    const string ParkingSpotId = "1_parking_spot";

    /// <summary>Repairs a ruin, and waits until it can be used.</summary>
    BuildingSaveData CompleteRepair(string buildingConfigId)
    {
        var building = GetBuilding(buildingConfigId);
        SendRequest<ResponsePostRepairBuilding>(PostRepairBuilding, new { building.playerBuildingId });
        return CompleteConstruction(building);
    }

    /// <summary>Buys a building, and waits until it can be used.</summary>
    BuildingSaveData CompleteBuilding(string buildingConfigId, string lotConfigId)
    {
        var building = SendRequest<ResponsePostCreateBuilding>(PostPurchaseBuilding, new { buildingConfigId, lotConfigId }).buildingData!;
        return CompleteConstruction(building);
    }

    BuildingSaveData CompleteConstruction(BuildingSaveData building)
    {
        Now = building.endDateTime ?? Now;
        return SendRequest<ResponsePostCompleteBuilding>(PostCompleteBuilding, new { building.playerBuildingId }).buildingData!;
    }

    /// <summary>Buys the ten minor levels of the storage. Without them, it can't be upgraded.</summary>
    BuildingSaveData BuyMinorLevelsOfStorage()
    {
        var storage = GetBuilding("deposit_path");
        SendRequest<ResponsePostMinorUpgradeBuilding>(PostMinorUpgradeBuilding, new { storage.playerBuildingId, targetLevel = 10 });
        return storage;
    }

    /// <summary>Performs an operation with a first request, and checks that the same request, sent again, changes nothing.</summary>
    void SendTwiceExpectingOneEffect<T>(EndpointType endpoint, object body)
    {
        SendRequest<T>(endpoint, body);
        var stateAfterFirstRequest = GameJson.Serialize(Player.ReadMainRecords(Now));
        SendRequest<T>(endpoint, body);
        Assert.Equal(stateAfterFirstRequest, GameJson.Serialize(Player.ReadMainRecords(Now)));
    }

    [Fact]
    public void Broken_building_can_be_used_after_its_repair_is_paid_and_finished()
    {
        var coinsBefore = Player.Wallet.Coins;
        var experienceBefore = Player.Status.experience;
        var pawnshop = GetBuilding("pawnshop_path");

        // the player pays when the repair starts
        SendTwiceExpectingOneEffect<ResponsePostRepairBuilding>(PostRepairBuilding, new { pawnshop.playerBuildingId });
        Assert.Equal(BuildingStatus.BUILDING, pawnshop.cityBuildingStatus);
        Assert.Equal(1, pawnshop.level);
        var repairPrice = pawnshop.GetBuildingData()!.initialCost[0].price;
        Assert.Equal(coinsBefore - repairPrice, Player.Wallet.Coins);

        // the repaired building can't be opened before its time
        AssertRefused(PostCompleteBuilding, new { pawnshop.playerBuildingId });

        // the server accepts the request almost a second too early, because the client counts in whole seconds
        Now = pawnshop.endDateTime!.Value.AddSeconds(-0.9);
        SendTwiceExpectingOneEffect<ResponsePostCompleteBuilding>(PostCompleteBuilding, new { pawnshop.playerBuildingId });
        Assert.Equal(BuildingStatus.NORMAL, pawnshop.cityBuildingStatus);
        Assert.Null(pawnshop.endDateTime);

        // the player receives experience, which may already have turned into a new level
        var hasReceivedExperience = Player.Status.experience > experienceBefore || Player.Status.level > 1;
        Assert.True(hasReceivedExperience);

        // the building raises the player's net worth
        Assert.True(pawnshop.nwValue > 0);
        Assert.True(Player.Status.cityBuildingNetworth >= pawnshop.nwValue);
    }

    [Fact]
    public void Building_missing_from_the_settings_does_not_affect_other_buildings()
    {
        // the first building of the city was built in an earlier version, and the settings don't contain it any more
        var oldBuilding = new BuildingSaveData
        {
            playerBuildingId = "old",
            buildingConfigId = "old_path",
            cityBuildingStatus = BuildingStatus.NORMAL,
            lotConfigId = FreeLot,
            level = 1,
        };
        Player.City.buildingsData.Insert(0, oldBuilding);
        var pawnshop = CompleteRepair("pawnshop_path");

        // these requests go through all buildings; the first one collects the pawnshop's income, which then starts from zero
        Now = Now.AddHours(1);
        SendRequest<ResponsePostCollectAllBuildings>(PostBuildingCollectAll, new object());
        SendRequest<ResponseGetUpgradeMaintenances>(GetUpdateMaintenances);
        Assert.Equal(BuildingStatus.NORMAL, pawnshop.cityBuildingStatus);
        Assert.Equal(Now, pawnshop.collectDataStartTime);

        // the old building must not be mistaken for another one
        Assert.Throws<ApiException>(() =>
            Player.GetUsableBuilding(oldBuilding.buildingType, oldBuilding.playerBuildingId, settings, buildingConfigId: "another_path"));
    }

    [Fact]
    public void Building_income_is_paid_for_whole_periods_up_to_a_limit()
    {
        var pawnshop = CompleteRepair("pawnshop_path");
        var income = pawnshop.GetBuildingData()!.collectData!;
        var coinsPerPeriod = (int)income.amount;
        AssertRefused(PostCollectBuilding, new { pawnshop.playerBuildingId });

        // after 2.5 periods, the player gets the income of the two complete ones
        Now = Now.AddMinutes(2.5 * income.timeMin);
        Assert.Equal(2 * coinsPerPeriod, CollectIncome());
        AssertRefused(PostCollectBuilding, new { pawnshop.playerBuildingId });

        // 0.6 periods later, the third one is complete, too
        Now = Now.AddMinutes(0.6 * income.timeMin);
        Assert.Equal(coinsPerPeriod, CollectIncome());

        // after nine days, the income has reached its limit
        Now = Now.AddDays(9);
        var maxIncome = pawnshop.GetCapCollectValue();
        Assert.Equal(maxIncome, CollectIncome());

        int CollectIncome()
        {
            var coinsBefore = Player.Wallet.Coins;
            SendRequest<ResponsePostCollectBuilding>(PostCollectBuilding, new { pawnshop.playerBuildingId });
            return Player.Wallet.Coins - coinsBefore;
        }
    }

    [Fact]
    public void Completed_upgrade_pays_the_income_of_the_old_level()
    {
        var pawnshop = CompleteRepair("pawnshop_path");
        GiveLevelAndMoney();

        // buys all minor levels, and starts the upgrade to the next level
        SendRequest<object>(PostMinorUpgradeBuilding, new { pawnshop.playerBuildingId, targetLevel = pawnshop.GetBuildingData()!.GetLastMinorLevel() });
        SendRequest<object>(PostUpgradeBuilding, new { pawnshop.playerBuildingId });

        // during the upgrade, the old level still earns coins
        var minutesPerPeriod = pawnshop.GetBuildingData()!.collectData!.timeMin;
        Now = Now.AddMinutes(2.5 * minutesPerPeriod);
        var coinsBefore = Player.Wallet.Coins;
        var incomeOfOldLevel = pawnshop.GetCurrentCollectValue(Now)!.Value;
        Assert.True(incomeOfOldLevel > 0);

        // the player receives these coins together with the new level
        SendTwiceExpectingOneEffect<ResponsePostCompleteUpgradeBuilding>(PostCompleteUpgradeBuilding, new { pawnshop.playerBuildingId });
        Assert.Equal(2, pawnshop.level);
        Assert.Equal(coinsBefore + incomeOfOldLevel, Player.Wallet.Coins);
    }

    [Fact]
    public void Coins_stay_at_the_maximum_amount_when_income_exceeds_it()
    {
        var pawnshop = CompleteRepair("pawnshop_path");

        // the player can receive only one more coin, and a day's income is more than that
        Now = Now.AddDays(1);
        Player.Wallet.Coins = PlayerWalletData.MaxAmount - 1;
        SendRequest<ResponsePostCollectBuilding>(PostCollectBuilding, new { pawnshop.playerBuildingId });
        Assert.Equal(PlayerWalletData.MaxAmount, Player.Wallet.Coins);

        // the income of all buildings together must not exceed it either
        Now = Now.AddDays(1);
        SendRequest<ResponsePostCollectAllBuildings>(PostBuildingCollectAll, new { paidBonus = CollectCityIncomeRequest.PaidByGems });
        Assert.Equal(PlayerWalletData.MaxAmount, Player.Wallet.Coins);
    }

    [Fact]
    public void Storage_level_can_be_upgraded_only_after_all_its_minor_levels()
    {
        GiveLevelAndMoney();
        var storage = GetBuilding("deposit_path");
        AssertRefused(PostUpgradeBuilding, new { storage.playerBuildingId }); // the minor levels come first
        AssertRefused(PostMinorUpgradeBuilding, new { storage.playerBuildingId, targetLevel = 11 }); // there are only ten of them

        // buys four minor levels; a request for a lower level must change nothing, even if the difference exceeds the range of an int
        var coinsBefore = Player.Wallet.Coins;
        var itemSlotsBefore = Player.Inventory.itemsLimitCount;
        SendTwiceExpectingOneEffect<ResponsePostMinorUpgradeBuilding>(PostMinorUpgradeBuilding, new { storage.playerBuildingId, targetLevel = 4 });
        SendRequest<ResponsePostMinorUpgradeBuilding>(PostMinorUpgradeBuilding, new { storage.playerBuildingId, targetLevel = int.MinValue });

        // each minor level costs the same, and every second one adds a slot for an item
        Assert.Equal(4, storage.minorLevel);
        Assert.Equal(itemSlotsBefore + 2, Player.Inventory.itemsLimitCount);
        var minorLevelPrice = storage.GetBuildingData()!.minorLevel!.costData[0].price;
        Assert.Equal(coinsBefore - 4 * minorLevelPrice, Player.Wallet.Coins);

        // with all ten minor levels, the upgrade can start, but it can't be completed before its time is over
        BuyMinorLevelsOfStorage();
        SendTwiceExpectingOneEffect<ResponsePostUpgradeBuilding>(PostUpgradeBuilding, new { storage.playerBuildingId });
        Assert.Equal(1, storage.level);
        Assert.Equal(10, storage.minorLevel);
        AssertRefused(PostCompleteUpgradeBuilding, new { storage.playerBuildingId });

        // now the storage has its next level, without minor levels
        Now = storage.endDateTime!.Value;
        SendTwiceExpectingOneEffect<ResponsePostCompleteUpgradeBuilding>(PostCompleteUpgradeBuilding, new { storage.playerBuildingId });
        Assert.Equal(2, storage.level);
        Assert.Equal(0, storage.minorLevel);
        Assert.Null(storage.endDateTime);

        // the player has as much room for items and materials as the second level gives
        var secondLevel = storage.GetBuildingData()!;
        var itemSlots = (int)secondLevel.GetBenefitValue(currentMinorLevel: 0, BenefitType.SLOTS);
        var materialSlots = (int)secondLevel.GetBenefitValue(currentMinorLevel: 0, BenefitType.MATERIALSLOTS);
        Assert.Equal(itemSlots, Player.Inventory.itemsLimitCount);
        Assert.Equal(materialSlots, Player.Wallet.materialsWallet.materialsLimitCount);
    }

    [Theory]
    [InlineData(PostCollectSquareStatueBuilding)]
    [InlineData(PostBuildingCollectAll)]
    [InlineData(PostRemoveSquareStatueBuilding)]
    public void Statue_pays_net_worth_once_per_period_however_it_is_collected(EndpointType collectOperation)
    {
        // the tested operations all accept the request that places the statue
        GiveLevelAndMoney();
        var request = CreateStatueRequest("garage_band", timesCompleted: 2);
        SendRequest<object>(PostAddSquareStatueBuilding, request);

        // after the first period, the statue's income raises the player's net worth
        Now = GetBuilding("statue_square_path").endDateTime!.Value.AddSeconds(1);
        var netWorthBefore = Player.Status.statueSquareNetWorth;
        Player.Status.levelNetworth = 0; // the server must raise this, too
        SendRequest<object>(collectOperation, request);
        var netWorthAfter = Player.Status.statueSquareNetWorth;
        Assert.True(netWorthAfter > netWorthBefore);
        Assert.True(Player.Status.levelNetworth > 0, "the statue's income has not raised the net worth level");

        // nothing is left to collect
        SendRequest<object>(PostBuildingCollectAll, request);
        Assert.Equal(netWorthAfter, Player.Status.statueSquareNetWorth);
    }

    [Fact]
    public void Gems_can_replace_missing_coins_for_an_upgrade()
    {
        const int missingCoins = 40;
        const int gemsForMissingCoins = 1;

        GiveLevelAndMoney();
        var storage = BuyMinorLevelsOfStorage();
        var upgradePrice = storage.GetBuildingData()!.GetNextLevelBuilding()!.Data.finalCost[0].price;
        Player.Wallet.Coins = upgradePrice - missingCoins;
        Player.Wallet.Gems = 1000;

        // the server takes gems only if the request allows it
        AssertRefused(PostUpgradeBuilding, new { storage.playerBuildingId });
        SendRequest<ResponsePostUpgradeBuilding>(PostUpgradeBuilding, new { storage.playerBuildingId, boughtHC = true });
        Assert.Equal(0, Player.Wallet.Coins);
        Assert.Equal(1000 - gemsForMissingCoins, Player.Wallet.Gems);
    }

    [Fact]
    public void Gems_can_finish_an_upgrade_but_a_used_up_ad_cannot()
    {
        // the player starts an upgrade of the storage, which ends in an hour
        MarkAllAdsWatched();
        GiveLevelAndMoney();
        var storage = BuyMinorLevelsOfStorage();
        SendRequest<ResponsePostUpgradeBuilding>(PostUpgradeBuilding, new { storage.playerBuildingId });
        var upgradeEnd = Now.AddHours(1);
        storage.endDateTime = upgradeEnd;

        // an ad would end it sooner, but the player has already watched all ads
        AssertRefused(PostHurryUpBuilding, new { storage.playerBuildingId, watchedAd = true });
        Assert.Equal(upgradeEnd, storage.endDateTime);
        Assert.Equal(0, storage.hurryUpAds);

        // gems end it at once
        var gemsBefore = Player.Wallet.Gems;
        var priceOfRemainingTime = settings.Economy.GetMinutesCostValue(upgradeEnd, Now);
        SendTwiceExpectingOneEffect<ResponsePostHurryUpBuilding>(PostHurryUpBuilding, new { storage.playerBuildingId });
        Assert.Equal(Now, storage.endDateTime);
        Assert.Equal(1, storage.hurryUpHC);
        Assert.Equal(priceOfRemainingTime, storage.hurryUpHcTotalSpent);
        Assert.Equal(gemsBefore - priceOfRemainingTime, Player.Wallet.Gems);
    }

    [Fact]
    public void Gems_can_finish_the_construction_of_a_statue_square()
    {
        // the construction would take another five minutes
        GiveLevelAndMoney();
        var square = GetBuilding("statue_square_path");
        square.cityBuildingStatus = BuildingStatus.BUILDING;
        square.endDateTime = Now.AddMinutes(5);

        // the player ends it at once with gems
        SendRequest<ResponsePostHurryUpBuilding>(PostHurryUpBuilding, new { square.playerBuildingId });
        Assert.Equal(Now, square.endDateTime);
    }

    [Fact]
    public void Decorations_are_bought_stored_and_placed_again()
    {
        GiveLevelAndMoney();
        SendTwiceExpectingOneEffect<ResponsePostCreateBuilding>(PostPurchaseBuilding,
            new { buildingConfigId = "decoration_recreation_path", lotConfigId = FreeLot });

        var skateLane = CompleteBuilding("decoration_recreation_path", FreeLot); // doesn't buy it again, but completes its construction

        // a stored building leaves its lot, but still counts as the player's
        SendTwiceExpectingOneEffect<ResponsePostArchiveBuilding>(PostArchiveBuilding, new { skateLane.playerBuildingId });
        Assert.False(Player.City.CheckLotIsInUse(FreeLot));
        Assert.Equal(1, Player.City.GetHighestMajorLevel("decoration_recreation_path"));

        // another building stands on the lot now, so the stored one needs a different lot
        CompleteBuilding("rent_house_cottage_path", FreeLot);
        AssertRefused(PostUnarchiveBuilding, new { skateLane.playerBuildingId, lotConfigId = FreeLot });
        var response = SendRequest<ResponsePostUnarchiveBuilding>(PostUnarchiveBuilding, new { skateLane.playerBuildingId, lotConfigId = SecondFreeLot });
        Assert.Equal(SecondFreeLot, response.buildingData!.lotConfigId);
        Assert.Empty(response.archivedBuildingsData);
    }

    /// <summary>Advances the clock by a day, and sends a first request, with which the server pays for the daily tasks of the day before.</summary>
    void BeginNextDay()
    {
        Now = Now.AddDays(1);
        SendRequest<PlayerData>(GetPlayerGameState);
    }

    [Fact]
    public void Gems_double_the_income_of_the_city()
    {
        GiveLevelAndMoney();
        var house = CompleteBuilding("rent_house_cottage_path", FreeLot);

        // after a day, the income of the house has reached its limit
        BeginNextDay();
        var maxIncome = house.GetCapCollectValue()!.Value;
        var priceOfDoubling = settings.Economy.GetCollectAllRange(maxIncome)!.hcPrice;

        var coinsBefore = Player.Wallet.Coins;
        var gemsBefore = Player.Wallet.Gems;
        SendTwiceExpectingOneEffect<ResponsePostCollectAllBuildings>(PostBuildingCollectAll, new { paidBonus = CollectCityIncomeRequest.PaidByGems });
        Assert.Equal(coinsBefore + 2 * maxIncome, Player.Wallet.Coins);
        Assert.Equal(gemsBefore - priceOfDoubling, Player.Wallet.Gems);
    }

    [Fact]
    public void Rent_house_pays_its_income_when_it_is_stored()
    {
        GiveLevelAndMoney();
        var house = CompleteBuilding("rent_house_cottage_path", FreeLot);

        // after a day, the income of the house has reached its limit
        BeginNextDay();
        var maxIncome = house.GetCapCollectValue();

        var coinsBefore = Player.Wallet.Coins;
        SendTwiceExpectingOneEffect<ResponsePostArchiveBuilding>(PostArchiveBuilding, new { house.playerBuildingId });
        Assert.Equal(coinsBefore + maxIncome, Player.Wallet.Coins);
    }

    [Fact]
    public void Buying_the_same_lot_twice_charges_the_player_once()
    {
        Player.Status.level = 10;
        var coinsBefore = Player.Wallet.Coins;
        SendTwiceExpectingOneEffect<ResponsePostBuyLot>(PostUnlockLot, new { lotConfigId = LotForSale });
        Assert.True(Player.City.HasLotSaveData(LotForSale));
        Assert.True(Player.Wallet.Coins < coinsBefore);
    }

    /// <summary>What the request does wrong, its operation, and a function that prepares the city and returns the body of the request.</summary>
    public static TheoryData<string, EndpointType, Func<CityOperationsTests, object>> Violations => new()
    {
        // repairs
        { "repairing an unknown building", PostRepairBuilding, static _ => new { playerBuildingId = "nobody's" } },
        { "a repair that the player can't pay", PostRepairBuilding, static test =>
        {
            test.Player.Wallet.Coins = 10;
            return new { test.GetBuilding("pawnshop_path").playerBuildingId };
        } },
        { "a repair before its level", PostRepairBuilding, static test => new { test.GetBuilding("airport_path").playerBuildingId } },

        // lots and buildings
        { "a lot before its level", PostUnlockLot, static test =>
        {
            var lots = settings.Get<DatabaseLotsScriptable>().RecordContainers;
            return new { lotConfigId = lots.Last(lot => !test.Player.City.HasLotSaveData(lot.Data.id)).Data.id };
        } },
        { "a lot that does not exist", PostUnlockLot, static _ => new { lotConfigId = "0_lot" } },
        { "building on a lot that is for sale", PostPurchaseBuilding,
            static _ => new { buildingConfigId = "decoration_flowers_path", lotConfigId = LotForSale } },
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
            var storedFlowers = test.CompleteBuilding("decoration_flowers_path", FreeLot);
            test.CompleteBuilding("decoration_flowers_path", SecondFreeLot);
            test.SendRequest<ResponsePostArchiveBuilding>(PostArchiveBuilding, new { storedFlowers.playerBuildingId });
            return new { buildingConfigId = "decoration_flowers_path", lotConfigId = FreeLot };
        } },

        // what the player does with buildings and statues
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

        // parking spots
        { "parking where the player owns no spot", PostParkingSpotAddItem,
            static test => new { test.GiveItem("town_scooter").playerItemId, parkingSpotId = ParkingSpotId } },
        { "parking a guitar", PostParkingSpotAddItem, static test =>
        {
            test.Player.City.parkingSpotsSaveData.Add(new() { id = ParkingSpotId });
            return new { test.GiveItem("acoustic_guitar").playerItemId, parkingSpotId = ParkingSpotId };
        } },

        // visits of other cities
        { "a visit before its level", PostVisitCity, static _ => new object() },
        { "a bus ride without a ticket", PostVisitCity, static test =>
        {
            test.Player.Status.level = 4;
            test.Player.Wallet.busTicket = 0;
            return new object();
        } },
    };

    [Theory]
    [MemberData(nameof(Violations), DisableDiscoveryEnumeration = true)]
    public void City_requests_that_break_the_rules_are_refused(string violation, EndpointType endpoint, Func<CityOperationsTests, object> createBody)
    {
        var body = createBody(this);
        Assert.True(Record.Exception(() => SendRequest<object>(endpoint, body)) is ApiException, violation);
    }

    /// <summary>Opens the first statue square, and creates a request that places a statue there.</summary>
    /// <param name="timesCompleted">How often the player has completed the statue's collection.</param>
    object CreateStatueRequest(string statueConfigId, int timesCompleted)
    {
        Player.Get<CollectionsRecord>().collections.Add(new() { collectionId = statueConfigId, timesCompleted = timesCompleted });
        return new { statueConfigId, placementBuildingId = OpenBuilding("statue_square_path") };
    }

    [Fact]
    public void Statue_placed_on_a_second_square_is_removed_from_the_first()
    {
        // the player has completed the collection twice, and places its silver statue on the first square
        var request = CreateStatueRequest("garage_band", timesCompleted: 2);
        SendTwiceExpectingOneEffect<ResponsePostAddSquareStatueBuilding>(PostAddSquareStatueBuilding, request);
        var firstSquare = GetBuilding("statue_square_path");
        AssertSilverStatueRaisesNetWorth(firstSquare);

        // the player places the same statue on the second square
        var secondSquare = Player.City.buildingsData.Last(static building => building.buildingType == BuildingType.STATUE_SQUARE);
        secondSquare.cityBuildingStatus = BuildingStatus.NORMAL;
        var response = SendRequest<ResponsePostAddSquareStatueBuilding>(PostAddSquareStatueBuilding,
            new { statueConfigId = "garage_band", placementBuildingId = secondSquare.playerBuildingId });

        // the city has only one statue, which has left the first square and ended the income there
        var onlyStatue = Assert.Single(response.statueSquareData);
        Assert.Equal(secondSquare.playerBuildingId, onlyStatue.placementBuildingId);
        Assert.Null(firstSquare.endDateTime);

        // the player can remove the statue from the second square, too
        SendTwiceExpectingOneEffect<ResponsePostRemoveSquareStatueBuilding>(PostRemoveSquareStatueBuilding,
            new { placementBuildingId = secondSquare.playerBuildingId });
    }

    /// <summary>Waits until a new silver statue has earned net worth for the first time, and collects it.</summary>
    void AssertSilverStatueRaisesNetWorth(BuildingSaveData square)
    {
        const int earnedNetWorth = 35;

        // a new statue hasn't earned anything yet
        var request = new { placementBuildingId = square.playerBuildingId };
        AssertRefused(PostCollectSquareStatueBuilding, request);

        Now = square.endDateTime!.Value.AddSeconds(1);
        Player.Status.levelNetworth = 0; // the server must raise this, too
        SendRequest<ResponsePostCollectSquareStatueBuilding>(PostCollectSquareStatueBuilding, request);
        Assert.Equal(earnedNetWorth, Player.Status.statueSquareNetWorth);
        Assert.True(Player.Status.levelNetworth > 0);
    }

    [Fact]
    public void Vehicles_move_between_storage_and_parking_spot()
    {
        GiveLevelAndMoney();
        SendTwiceExpectingOneEffect<ResponsePostParkingSpotBuy>(PostParkingSpotBuy, new { parkingSpotId = ParkingSpotId });

        // a parked vehicle isn't in the storage, and adds to the player's net worth
        var scooter = GiveItem("town_scooter");
        SendTwiceExpectingOneEffect<ResponsePostParkingSpotAddItem>(PostParkingSpotAddItem, new { scooter.playerItemId, parkingSpotId = ParkingSpotId });
        Assert.DoesNotContain(scooter, Player.Inventory.itemsData);
        Assert.True(Player.Status.cityParkingSpotsNetworth > 0);

        // the player takes the vehicle back
        SendTwiceExpectingOneEffect<ResponsePostParkingSpotRemoveItem>(PostParkingSpotRemoveItem, new { parkingSpotId = ParkingSpotId });
        Assert.Contains(scooter, Player.Inventory.itemsData);
    }

    [Fact]
    public void Replaced_vehicle_on_a_parking_spot_returns_to_the_storage()
    {
        GiveLevelAndMoney();
        SendRequest<object>(PostParkingSpotBuy, new { parkingSpotId = ParkingSpotId });

        // the player parks a car, and then a scooter on the same spot
        var replacedVehicle = GiveItem("red_roadster");
        SendRequest<object>(PostParkingSpotAddItem, new { replacedVehicle.playerItemId, parkingSpotId = ParkingSpotId });
        SendRequest<object>(PostParkingSpotAddItem, new { GiveItem("town_scooter").playerItemId, parkingSpotId = ParkingSpotId });
        Assert.Contains(replacedVehicle, Player.Inventory.itemsData);
    }

    /// <summary>Lets the server add the damage that is due by now. Returns all damage in the city.</summary>
    PlayerCityMaintenanceData AddDueDamage() => SendRequest<ResponseGetUpgradeMaintenances>(GetUpdateMaintenances).playerCityMaintenance;

    /// <summary>Checks that the next damage of each kind is in the future, because the client sends its next request at that time.</summary>
    void AssertNextDamageIsInFuture(PlayerCityMaintenanceData damage)
    {
        Assert.True(damage.rentHouse.nextOccurrence > Now);
        Assert.True(damage.statueSquare.nextOccurrence > Now);
        Assert.True(damage.roadTrash.nextOccurrence > Now);
    }

    [Fact]
    public void Damaged_house_can_be_used_and_repaired()
    {
        GiveLevelAndMoney();

        // the server damages the only rent house in the city
        var house = CompleteBuilding("rent_house_cottage_path", FreeLot);
        var damage = AddDueDamage();
        Assert.Equal(house.playerBuildingId, Assert.Single(damage.rentHouse.activeMaintenance!).id);
        Assert.Equal(BuildingStatus.MAINTENANCE, house.cityBuildingStatus);
        AssertNextDamageIsInFuture(damage);

        // the damaged house still pays its income
        Now = Now.AddMinutes(20);
        var coinsBefore = Player.Wallet.Coins;
        SendRequest<ResponsePostCollectBuilding>(PostCollectBuilding, new { house.playerBuildingId });
        Assert.True(Player.Wallet.Coins > coinsBefore);

        // the player can store it and place it on another lot, where it is still damaged
        SendRequest<ResponsePostArchiveBuilding>(PostArchiveBuilding, new { house.playerBuildingId });
        SendRequest<ResponsePostUnarchiveBuilding>(PostUnarchiveBuilding, new { house.playerBuildingId, lotConfigId = SecondFreeLot });
        Assert.Equal(BuildingStatus.MAINTENANCE, house.cityBuildingStatus);

        // the player repairs it
        SendTwiceExpectingOneEffect<ResponsePostRepairPlayerRoadMaintenance>(PostRepairPlayerCityMaintenance,
            new { cityMaintenanceId = house.playerBuildingId });
        Assert.Equal(BuildingStatus.NORMAL, house.cityBuildingStatus);
    }

    [Fact]
    public void Road_trash_appears_up_to_a_limit_and_can_be_removed()
    {
        const int maxTrashCount = 6;

        // the server adds trash on each of nine days, but stops at the limit
        GiveLevelAndMoney();
        for (var day = 0; day < 9; day++)
        {
            AddDueDamage();
            Now = Now.AddDays(1);
        }

        var roadTrash = Player.Get<PlayerCityMaintenanceData>().roadTrash;
        var trashIds = roadTrash.activeMaintenance!.Select(static trash => trash.id).ToArray();
        Assert.Equal(maxTrashCount, trashIds.Distinct().Count());

        // the player removes one piece
        SendTwiceExpectingOneEffect<ResponsePostRepairPlayerRoadMaintenance>(PostRepairPlayerCityMaintenance, new { cityMaintenanceId = trashIds[2] });
        Assert.Equal(maxTrashCount - 1, roadTrash.activeMaintenance!.Length);

        // nine days later, more damage is due, and the server adds it when the player removes another piece of trash
        Now = Now.AddDays(9);
        var response = SendRequest<ResponsePostRepairPlayerRoadMaintenance>(PostRepairPlayerCityMaintenance, new { cityMaintenanceId = trashIds[3] });
        AssertNextDamageIsInFuture(response.playerCityMaintenance);
    }

    [Fact]
    public void Level_up_rewards_are_listed_at_once_but_paid_only_when_collected()
    {
        GiveLevelAndMoney();
        Player.Status.level = 19;
        Player.Get<PlayerCityMaintenanceData>().roadTrash.activeMaintenance = [CreateTrash("3"), CreateTrash("7")];
        var levelSettings = settings.Get<SettingsPlayerLevelScriptable>().Data;
        var gemsBefore = Player.Wallet.Gems;

        // the experience for removing trash raises the player's level twice
        RemoveTrashAndReachLevel("3", newLevel: 20);
        RemoveTrashAndReachLevel("7", newLevel: 21);
        Assert.Equal([20, 21], SendRequest<PlayerData>(GetPlayerGameState).owedLevels.levels);

        // the first request pays for both levels
        RewardValueData[] expectedRewards = [.. levelSettings.GetRewards(20), .. levelSettings.GetRewards(21)];
        var rewardedGems = expectedRewards.Where(static reward => reward.rewardSubType == CurrencyType.HC).Sum(static reward => reward.value);
        Assert.Equal(expectedRewards, CollectRewards());
        Assert.Equal(gemsBefore + rewardedGems, Player.Wallet.Gems);

        // the second one pays nothing
        Assert.Empty(CollectRewards());
        Assert.Equal(gemsBefore + rewardedGems, Player.Wallet.Gems);

        static ActiveRoadMaintenance CreateTrash(string id) => new() { id = id, costReward = "road_small", trashType = RoadTrashMaintenanceType.BOAT };

        void RemoveTrashAndReachLevel(string trashId, int newLevel)
        {
            // one point of experience is missing for the new level
            Player.Status.experience = levelSettings.GetCurrentLevelXPMinMax(newLevel - 1).Max - 1;
            var response = SendRequest<ResponsePostRepairPlayerRoadMaintenance>(PostRepairPlayerCityMaintenance, new { cityMaintenanceId = trashId });
            Assert.Equal(newLevel, Player.Status.level);

            // the response lists the rewards, but the player hasn't received any gems yet
            Assert.Equal(levelSettings.GetRewards(newLevel), response.rewardsData);
            Assert.Equal(gemsBefore, Player.Wallet.Gems);
        }

        IEnumerable<RewardValueData> CollectRewards() =>
            SendRequest<LevelUpResponse>(PostCollectLevelUpReward, new CollectLevelRewardRequest()).collectedRewards;
    }

    [Fact]
    public void Visited_cities_differ_and_look_the_same_on_the_next_visit()
    {
        // from level 4 on, the player can visit other cities
        Player.Status.level = 4;
        Player.Wallet.busTicket = 100;
        var playerIds = SendRequest<VisitPlayerListResponse>(GetVisitPlayerList).userIds;
        Assert.True(playerIds.Count >= 3);

        var visits = playerIds.ConvertAll(Visit);
        Assert.Equal(playerIds.Count, visits.Select(static visit => GameJson.Serialize(visit.playerCity)).Distinct().Count());
        Assert.All(visits, static visit =>
        {
            Assert.Contains(visit.playerCity.buildingsData, static building => building.buildingType is BuildingType.DECORATION or BuildingType.RENT_HOUSE);
            Assert.True(visit.networth > 0);
            Assert.NotEmpty(visit.maintenancePoints);
        });

        // on the second visit, the first city must look the same
        var secondVisit = Visit(playerIds[0]);
        Assert.Equal(GameJson.Serialize(visits[0].playerCity), GameJson.Serialize(secondVisit.playerCity));

        // each visit has cost a ticket
        Assert.Equal(100 - (playerIds.Count + 1), Player.Wallet.busTicket);

        VisitCityData Visit(string playerId) => SendRequest<VisitCityResponse>(PostVisitCity, new { playerId }).cityVisit!;
    }
}

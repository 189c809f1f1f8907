using static Vantor.EndpointType;

namespace Tests.Server;

public sealed class CityGoalTests : GoalCountingTest
{
    /// <summary>The goal that is set, its parameters, the goals that must count the action, and the action. A number after a goal says how often it counts the
    /// action. "much" stands for more than 60 times.</summary>
    public static TheoryData<Enum, string, string, Action<CityGoalTests>> CountedActions => new()
    {
        { MissionType.VISIT_X_CITIES, "", "mission", static test => test.VisitCity() },
        { MissionType.REFORM_BUIDING_X, "haulshop_path", "mission", static test => test.CompleteRepair("haulshop_path") },
        { MissionType.OWN_LOT_AMOUNT_X, "", "mission",
            static test => test.SendRequest<object>(PostUnlockLot, new RequestWithLotId { lotConfigId = "29_lot" }) },
        { MissionType.OWN_DECORATION_X_AMOUNT_Y, "decoration_flowers_path", "mission", static test => test.CompleteBuilding("decoration_flowers_path") },
        { MissionType.UPGRADE_BUILDING_X_TO_LEVEL_Y, "deposit_path", "mission", static test => test.CompleteUpgrade("deposit_path") },
        { MissionType.EARN_X_SC_RENTHOUSE, "", "mission much, season COLLECT_X_TIMES_RENTAL_HOUSE", static test => test.CollectRent() },
        { MissionType.OWN_X_VEHICLES_TYPE_Y_HOUSE, "VEHICLE", "mission", static test => test.ParkVehicle() },
        { MissionType.OWN_X_VEHICLES_TYPE_Y_GARAGE, "VEHICLE", "mission", static test => test.ParkVehicle() },
    };

    [Theory]
    [MemberData(nameof(CountedActions))]
    public void City_action_advances_exactly_the_matching_goals(Enum goal, string goalParameters, string expectedGoals, Action<CityGoalTests> performAction) =>
        AssertGoalsProgress(goal, goalParameters, expectedGoals, () => performAction(this));

    [Fact]
    public void Rent_mission_also_counts_the_bonus_bought_with_gems()
    {
        // the player has a house with the rent of five hours, and a mission to collect rent
        GiveLevelAndMoney();
        CompleteBuilding("rent_house_cottage_path");
        Now = Now.AddHours(5);
        Player.Set(new PlayerMissionData
        {
            type = MissionType.EARN_X_SC_RENTHOUSE,
            chapterOrder = 1,
            missionOrder = 1,
            goal = 1_000_000, // much more than this rent, so the mission counts all of it
            status = MissionStatus.ONGOING,
        });

        var coinsBefore = Player.Wallet.Coins;
        SendRequest<object>(PostBuildingCollectAll, new { paidBonus = CollectCityIncomeRequest.PaidByGems });
        var receivedCoins = Player.Wallet.Coins - coinsBefore;
        Assert.True(receivedCoins > 0);
        Assert.Equal(receivedCoins, Player.Get<PlayerMissionData>().progress);
    }

    void VisitCity()
    {
        var playerIds = SendRequest<VisitPlayerListResponse>(GetVisitPlayerList).userIds;
        SendRequest<VisitCityResponse>(PostVisitCity, new { playerId = playerIds[0] });
    }

    /// <summary>Repairs a ruin, and waits until it can be used.</summary>
    void CompleteRepair(string buildingConfigId)
    {
        var building = GetBuilding(buildingConfigId);
        SendRequest<object>(PostRepairBuilding, new { building.playerBuildingId });
        CompleteConstruction(building);
    }

    /// <summary>Buys a building, and waits until it can be used.</summary>
    void CompleteBuilding(string buildingConfigId)
    {
        var building = SendRequest<ResponsePostCreateBuilding>(PostPurchaseBuilding, new { buildingConfigId, lotConfigId = "26_lot" }).buildingData!;
        CompleteConstruction(building);
    }

    void CompleteConstruction(BuildingSaveData building)
    {
        Now = building.endDateTime ?? Now;
        SendRequest<object>(PostCompleteBuilding, new { building.playerBuildingId });
    }

    /// <summary>Buys all ten minor levels of a building, and then its next level.</summary>
    void CompleteUpgrade(string buildingConfigId)
    {
        var building = GetBuilding(buildingConfigId);
        SendRequest<object>(PostMinorUpgradeBuilding, new { building.playerBuildingId, targetLevel = 10 });
        SendRequest<object>(PostUpgradeBuilding, new { building.playerBuildingId });
        Now = building.endDateTime ?? Now;
        SendRequest<object>(PostCompleteUpgradeBuilding, new { building.playerBuildingId });
    }

    void CollectRent()
    {
        CompleteBuilding("rent_house_cottage_path");
        var houseId = GetBuilding("rent_house_cottage_path").playerBuildingId;
        Now = Now.AddHours(5);
        SendRequest<object>(PostCollectBuilding, new { playerBuildingId = houseId });

        // nothing is left to collect, so the second request is refused, and must not count
        AssertRefused(PostCollectBuilding, new { playerBuildingId = houseId });
    }

    void ParkVehicle()
    {
        SendRequest<object>(PostParkingSpotBuy, new { parkingSpotId = "1_parking_spot" });
        SendRequest<object>(PostParkingSpotAddItem, new { GiveItem("red_roadster").playerItemId, parkingSpotId = "1_parking_spot" });
    }
}

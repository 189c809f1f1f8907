using static Vantor.EndpointType;

namespace Tests.Server;

public sealed class CityGoalTests : GoalCountingTest
{
    public static TheoryData<Enum, string, string, Action<CityGoalTests>> CountedActions => new()
    {
        { MissionType.VISIT_X_CITIES, "", "mission", static test => test.SendRequest<VisitCityResponse>(PostVisitCity,
            new { playerId = test.SendRequest<VisitPlayerListResponse>(GetVisitPlayerList).userIds[0] }) },
        { MissionType.REFORM_BUIDING_X, "haulshop_path", "mission", static test =>
        {
            var building = test.GetBuilding("haulshop_path").playerBuildingId;
            test.SendRequest<object>(PostRepairBuilding, new { playerBuildingId = building });
            test.Now = test.Now.AddHours(5);
            test.SendRequest<object>(PostCompleteBuilding, new { playerBuildingId = building });
        } },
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
        GiveLevelAndMoney();
        CompleteBuilding("rent_house_cottage_path");
        Now = Now.AddHours(5);
        Player.Set(new PlayerMissionData
        {
            type = MissionType.EARN_X_SC_RENTHOUSE, chapterOrder = 1, missionOrder = 1, goal = 1_000_000, status = MissionStatus.ONGOING,
        });
        var coins = Player.Wallet.sc;
        SendRequest<object>(PostBuildingCollectAll, new { paidBonus = CollectCityIncomeRequest.PaidByGems });
        Assert.True(Player.Wallet.sc > coins);
        Assert.Equal(Player.Wallet.sc - coins, Player.Get<PlayerMissionData>().progress);
    }

    void CompleteBuilding(string buildingConfigId)
    {
        var building = SendRequest<ResponsePostCreateBuilding>(PostPurchaseBuilding, new { buildingConfigId, lotConfigId = "26_lot" }).buildingData!;
        Now = building.endDateTime ?? Now;
        SendRequest<ResponsePostCompleteBuilding>(PostCompleteBuilding, new { building.playerBuildingId });
    }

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
        var house = GetBuilding("rent_house_cottage_path").playerBuildingId;
        Now = Now.AddHours(5);
        SendRequest<object>(PostCollectBuilding, new { playerBuildingId = house });
        AssertRefused(PostCollectBuilding, new { playerBuildingId = house });
    }

    void ParkVehicle()
    {
        SendRequest<object>(PostParkingSpotBuy, new { parkingSpotId = "1_parking_spot" });
        SendRequest<object>(PostParkingSpotAddItem, new { GiveItem("red_roadster").playerItemId, parkingSpotId = "1_parking_spot" });
    }
}

namespace Tests.Rules.City;

public class PlayerCityTests
{
    readonly PlayerCityData city = new();

    [Fact]
    public void Queries_on_an_empty_city_return_empty_results()
    {
        var freeLotId = city.GetFreeLotView();
        Assert.Null(freeLotId);
        Assert.Equal(0, city.GetHighestMajorLevel("mill_path"));
        Assert.False(city.HasIncomeBuildings());
        Assert.Empty(city.GetUpgradeMenuBuildings());

        // an update must not add a building that the player doesn't have
        Assert.Null(city.UpdateBuilding(new() { playerBuildingId = "mill" }));
        Assert.Empty(city.buildingsData);
    }

    [Fact]
    public void Buildings_and_statues_occupy_lots_but_archived_buildings_do_not()
    {
        city.lotsData = [new() { lotConfigId = "1" }, new() { lotConfigId = "2" }, new() { lotConfigId = "3" }];
        city.buildingsData.Add(new() { lotConfigId = "1" });
        city.statuesData.Add(new() { lotConfigId = "2" });
        city.archivedBuildingsData.Add(new() { lotConfigId = "3" });
        Assert.Equal("3", city.GetFreeLotView());
    }

    [Fact]
    public void Each_query_for_archived_buildings_accepts_only_its_own_kind_of_id()
    {
        const string buildingId = "pond_path";
        const string levelId = "002_pond";
        var level = new SettingsBuildingScriptable(levelId);
        level.Initialize(new BuildingData { id = levelId });
        city.archivedBuildingsData = [new() { buildingConfigId = buildingId, settingsBuildingScriptable = level }];

        // one query needs the id of the whole building
        Assert.True(city.CheckHasArchivedDecoration(buildingId));
        Assert.False(city.CheckHasArchivedDecoration(levelId));

        // another one needs the id of the building's level
        Assert.Equal(1, city.GetAmountArchiveBuilding(levelId));
        Assert.Equal(0, city.GetAmountArchiveBuilding(buildingId));

        // the third one needs the level's id, too, although it asks for the id of the building
        Assert.NotNull(city.GetArchivedBuildingByBuildingConfigId(levelId));
        Assert.Null(city.GetArchivedBuildingByBuildingConfigId(buildingId));
    }

    [Fact]
    public void New_statue_on_a_square_replaces_the_previous_one()
    {
        // the city has one square, which is still empty
        const string squareId = "square";
        city.buildingsData.Add(new() { playerBuildingId = squareId, buildingType = BuildingType.STATUE_SQUARE, cityBuildingStatus = BuildingStatus.NORMAL });
        Assert.NotNull(city.GetEmptySquareStatue());

        PlaceStatue("band");
        PlaceStatue("temple");
        Assert.Equal("temple", Assert.Single(city.statueSquareData).statueConfigId);
        Assert.Null(city.GetEmptySquareStatue());

        // only the second statue stands on a square now
        Assert.False(IsOnSquare("band"));
        Assert.True(IsOnSquare("temple"));

        // it stands on no other square than this one
        Assert.False(IsOnSquare("temple", ignoredSquareId: squareId));

        bool IsOnSquare(string statueId, string? ignoredSquareId = null) => city.CheckAppliedInAnotherSquare(statueId, ignoredSquareId);

        void PlaceStatue(string statueId)
        {
            // the server's answer contains two squares, of which only the named one must be updated
            SquareStatueSaveData[] answer = [new() { placementBuildingId = "other" }, new() { placementBuildingId = squareId, statueConfigId = statueId }];
            city.UpdateSquareStatueBuilding(answer, new DatabaseStatueBuildingsScriptable(), placementBuildingId: squareId);
        }
    }

    [Fact]
    public void Parking_spot_net_worth_is_the_sum_of_all_parked_vehicles()
    {
        var emptySpot = new ParkingSpotSaveData();
        city.parkingSpotsSaveData = [emptySpot, CreateSpotWithVehicle(networth: 100), CreateSpotWithVehicle(networth: 50)];
        Assert.Equal(150, city.GetParkingSpotsTotalNetworthItems(new NetworthConfigData()));

        static ParkingSpotSaveData CreateSpotWithVehicle(int networth) => new() { vehicle = new() { playerItemId = "car", networth = networth } };
    }
}

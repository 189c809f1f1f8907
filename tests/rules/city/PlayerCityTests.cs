namespace Tests.Rules.City;

public class PlayerCityTests
{
    readonly PlayerCityData city = new();

    [Fact]
    public void Queries_on_an_empty_city_return_empty_results()
    {
        Assert.Null(city.GetFreeLotView());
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

        // this query needs the id of the whole building
        Assert.True(city.CheckHasArchivedDecoration(buildingId));
        Assert.False(city.CheckHasArchivedDecoration(levelId));

        // these queries need the id of the building's level, even the one that is named after the "building config id"
        Assert.Equal(1, city.GetAmountArchiveBuilding(levelId));
        Assert.Equal(0, city.GetAmountArchiveBuilding(buildingId));
        Assert.NotNull(city.GetArchivedBuildingByBuildingConfigId(levelId));
        Assert.Null(city.GetArchivedBuildingByBuildingConfigId(buildingId));
    }

    [Fact]
    public void New_statue_on_a_square_replaces_the_previous_one()
    {
        var statues = new DatabaseStatueBuildingsScriptable();
        city.buildingsData.Add(new() { playerBuildingId = "square", buildingType = BuildingType.STATUE_SQUARE, cityBuildingStatus = BuildingStatus.NORMAL });
        Assert.NotNull(city.GetEmptySquareStatue());

        PlaceStatue("band");
        PlaceStatue("temple");
        Assert.Equal("temple", Assert.Single(city.statueSquareData).statueConfigId);
        Assert.Null(city.GetEmptySquareStatue());

        // the replaced statue isn't on any square now
        Assert.False(city.CheckAppliedInAnotherSquare("band", currentPlacementId: null));

        // the new one is on this square; if the player looks at the same square, this isn't another one
        Assert.True(city.CheckAppliedInAnotherSquare("temple", currentPlacementId: null));
        Assert.False(city.CheckAppliedInAnotherSquare("temple", currentPlacementId: "square"));

        // the server's answer also contains another square, which must be ignored
        void PlaceStatue(string statueId) => city.UpdateSquareStatueBuilding(
            [new() { placementBuildingId = "other" }, new() { placementBuildingId = "square", statueConfigId = statueId }], statues, "square");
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

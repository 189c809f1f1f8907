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
        var level = new SettingsBuildingScriptable("002_pond");
        level.Initialize(new BuildingData { id = "002_pond" });
        city.archivedBuildingsData = [new() { buildingConfigId = "pond_path", settingsBuildingScriptable = level }];
        Assert.True(city.CheckHasArchivedDecoration("pond_path"));
        Assert.False(city.CheckHasArchivedDecoration("002_pond"));
        Assert.Equal(0, city.GetAmountArchiveBuilding("pond_path"));
        Assert.Equal(1, city.GetAmountArchiveBuilding("002_pond"));
        Assert.True(city.GetArchivedBuildingByBuildingConfigId("pond_path") is null);
        Assert.False(city.GetArchivedBuildingByBuildingConfigId("002_pond") is null);
    }

    [Fact]
    public void New_statue_on_a_square_replaces_the_previous_one()
    {
        var statues = new DatabaseStatueBuildingsScriptable();
        city.buildingsData.Add(new() { playerBuildingId = "square", buildingType = BuildingType.STATUE_SQUARE, cityBuildingStatus = BuildingStatus.NORMAL });
        Assert.NotNull(city.GetEmptySquareStatue());
        foreach (var statue in (string[])["band", "temple"])
            city.UpdateSquareStatueBuilding(
                [new() { placementBuildingId = "other" }, new() { placementBuildingId = "square", statueConfigId = statue }], statues, "square");
        Assert.Equal("temple", Assert.Single(city.statueSquareData).statueConfigId);
        Assert.Null(city.GetEmptySquareStatue());
        Assert.False(city.CheckAppliedInAnotherSquare("band", null));
        Assert.True(city.CheckAppliedInAnotherSquare("temple", null));
        Assert.False(city.CheckAppliedInAnotherSquare("temple", "square"));
    }

    [Fact]
    public void Parking_spot_net_worth_is_the_sum_of_all_parked_vehicles()
    {
        city.parkingSpotsSaveData =
            [new(), .. new[] { 100, 50 }.Select(static worth => new ParkingSpotSaveData { vehicle = new() { playerItemId = "car", networth = worth } })];
        var factors = new NetworthConfigData();
        Assert.Equal(150, city.GetParkingSpotsTotalNetworthItems(factors));
    }
}

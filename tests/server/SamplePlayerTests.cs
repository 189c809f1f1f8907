namespace Tests.Server;

/// <summary>Tests the sample players, which start with some progress. They must only own what a real player with that progress could have.</summary>
public sealed class SamplePlayerTests : OperationsTest
{
    [Theory]
    [InlineData(SamplePlayerProgress.Middle)]
    [InlineData(SamplePlayerProgress.Full)]
    public void Sample_players_own_only_buildings_that_their_level_allows(SamplePlayerProgress progress)
    {
        Player = new Player("bea", database, 7);
        new NewPlayerFactory(settings, progress).CreatePlayerIfMissing(Player, Now);
        var city = Player.AssignSettingsToCity(settings);
        var ownBuildings = city.buildingsData.Concat(city.archivedBuildingsData)
            .Where(static building => building.cityBuildingStatus != BuildingStatus.BROKEN).ToArray();
        Assert.Contains(ownBuildings, static building => building.buildingType == BuildingType.DECORATION);
        var paths = settings.Get<DatabaseBuildingsScriptable>();
        Assert.Empty(ownBuildings.Where(building => !Player.Status.CheckRequirements(paths.GetBuildingPathById(building.buildingConfigId)!.Data
            .GetSettingsBuildingByLevel(building.level)!.Data.requirementsData, city))
            .Select(static building => (building.buildingConfigId, building.level)));
        Assert.Empty(ownBuildings.GroupBy(static building => building.buildingConfigId)
            .Where(same => same.Count() > paths.GetBuildingPathById(same.Key)!.Data.GetLimitsBuildingData(Player.Status, city)!.amount)
            .Select(static same => same.Key));
    }
}

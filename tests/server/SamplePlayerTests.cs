namespace Tests.Server;

/// <summary>Tests the sample players, which start with some progress. They must only own what a real player with that progress could have.</summary>
public sealed class SamplePlayerTests : OperationsTest
{
    [Theory]
    [InlineData(SamplePlayerProgress.Middle)]
    [InlineData(SamplePlayerProgress.Full)]
    public void Sample_players_own_only_buildings_that_their_level_allows(SamplePlayerProgress progress)
    {
        // ruins are left out, because every player has them
        ChangeToSamplePlayer(progress);
        var city = Player.GetCityWithSettings(settings);
        var usableBuildings = city.buildingsData.Concat(city.archivedBuildingsData)
            .Where(static building => building.cityBuildingStatus != BuildingStatus.BROKEN).ToArray();
        Assert.Contains(usableBuildings, static building => building.buildingType == BuildingType.DECORATION);

        foreach (var buildingsOfSameKind in usableBuildings.GroupBy(static building => building.buildingConfigId))
        {
            // the player's level limits how many buildings of a kind the player can have
            var path = settings.Get<DatabaseBuildingsScriptable>().GetBuildingPathById(buildingsOfSameKind.Key)!.Data;
            Assert.True(buildingsOfSameKind.Count() <= path.GetLimitsBuildingData(Player.Status, city)!.amount, $"too many of {path.id}");

            foreach (var building in buildingsOfSameKind)
            {
                var currentLevel = path.GetSettingsBuildingByLevel(building.level)!.Data;
                Assert.True(Player.Status.CheckRequirements(currentLevel.requirementsData, city), $"{path.id} can't have level {building.level} yet");
            }
        }
    }
}

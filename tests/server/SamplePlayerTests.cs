namespace Tests.Server;

/// <summary>Tests the sample players, which start with some progress. They must only own what a real player with that progress could have.</summary>
public sealed class SamplePlayerTests : OperationsTest
{
    [Theory]
    [InlineData(SamplePlayerProgress.Middle)]
    [InlineData(SamplePlayerProgress.Full)]
    public void Sample_players_own_only_buildings_that_their_level_allows(SamplePlayerProgress progress)
    {
        ChangeToSamplePlayer(progress);
        var city = Player.GetCityWithSettings(settings);

        // every player has ruins from the start, so these are left out; their status is BROKEN
        var usableBuildings = city.buildingsData.Concat(city.archivedBuildingsData)
            .Where(static building => building.cityBuildingStatus != BuildingStatus.BROKEN).ToArray();
        Assert.Contains(usableBuildings, static building => building.buildingType == BuildingType.DECORATION);

        foreach (var buildingsOfSameKind in usableBuildings.GroupBy(static building => building.buildingConfigId))
        {
            // the player must not have more buildings of this kind than the player's level allows
            var buildingSettings = settings.Get<DatabaseBuildingsScriptable>().GetBuildingPathById(buildingsOfSameKind.Key)!.Data;
            var maxCount = buildingSettings.GetLimitsBuildingData(Player.Status, city)!.amount;
            Assert.True(buildingsOfSameKind.Count() <= maxCount, $"too many of {buildingSettings.id}");

            // each building can only have a level whose requirements the player meets
            foreach (var building in buildingsOfSameKind)
            {
                var requirements = buildingSettings.GetSettingsBuildingByLevel(building.level)!.Data.requirementsData;
                Assert.True(Player.Status.CheckRequirements(requirements, city), $"{buildingSettings.id} can't have level {building.level} yet");
            }
        }
    }
}

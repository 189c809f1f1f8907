namespace Tests.Game.City;

public sealed class RemovedBuildingTests : CityGameTest
{
    [Fact]
    public void City_loads_when_a_saved_building_was_removed_from_the_game()
    {
        expectsErrors = true; // logged errors don't fail this test

        // the player has a building whose buildingConfigId isn't in the game's settings
        StartInCityWith(static state => state.playerCity.buildingsData.Add(new()
        {
            playerBuildingId = "gone", buildingConfigId = "gone_path", level = 2, cityBuildingStatus = BuildingStatus.NORMAL, lotConfigId = "28_lot",
        }));

        // the server must keep this building
        Assert.Contains(ServerPlayer.playerCity.buildingsData, static building => building.playerBuildingId == "gone");

        // the player must be able to use another building, such as the storage
        OpenUpgradePopup(City.BuildingsView.First(static view => view.GetBuildingType() == BuildingType.DEPOSIT));
        AssertSameCurrenciesOnServer();
    }
}

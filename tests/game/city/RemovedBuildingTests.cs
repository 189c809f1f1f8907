namespace Tests.Game.City;

public sealed class RemovedBuildingTests : CityGameTest
{
    [Fact]
    public void A_building_that_this_version_no_longer_knows_harms_nobody()
    {
        expectsErrors = true;
        StartInCityWith(static state => state.playerCity.buildingsData.Add(new()
        {
            playerBuildingId = "gone", buildingConfigId = "gone_path", level = 2, cityBuildingStatus = BuildingStatus.NORMAL, lotConfigId = "28_lot",
        }));
        Assert.Contains(ServerPlayer.playerCity.buildingsData, static building => building.playerBuildingId == "gone");
        OpenUpgradePopup(City.BuildingsView.First(static view => view.GetBuildingType() == BuildingType.DEPOSIT));
        AssertSameCurrenciesOnServer();
    }
}

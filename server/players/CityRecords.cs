using Vantor.Databases;
using Vantor.RuntimeData;
using Vantor.SettingsData;

namespace Vantor.Server;

/// <summary>A player's city with all it rests on.</summary>
public static class CityRecords
{
    extension(Player player)
    {
        /// <summary>The city, linked to its settings.</summary>
        public PlayerCityData LinkCity(Settings settings)
        {
            player.City.AdjustReferences(settings.Get<DatabaseBuildingsScriptable>(), settings.Get<DatabaseLotsScriptable>(), settings.Get<DatabaseStatueBuildingsScriptable>());
            return player.City;
        }

        /// <summary>Counts what the city adds to the player's net worth, and the level that this gives.</summary>
        public void CountNetWorth(Settings settings)
        {
            var (city, status) = (player.LinkCity(settings), player.Status);
            var factors = settings.Get<SettingsNetworthConfigScriptable>().Data;
            foreach (var building in city.buildingsData)
                building.nwValue = factors.GetBuildingNetworth(building);
            status.playerHouseNetWorth = city.buildingsData.Where(static building => building.buildingType == BuildingType.PLAYER_HOUSE).Sum(static building => building.nwValue);
            status.cityBuildingNetworth = city.buildingsData.Sum(static building => building.nwValue) - status.playerHouseNetWorth;
            status.cityParkingSpotsNetworth = city.GetParkingSpotsTotalNetworthItems(factors);

            var levels = settings.Get<SettingsMilestoneNetworthScriptable>().Data;
            status.levelNetworth = Math.Max(1, levels.GetLevelForNetworth(status.GetTotalNetWorth()));
            status.highestLevelNetworth = Math.Max(status.highestLevelNetworth, status.levelNetworth);
        }
    }
}

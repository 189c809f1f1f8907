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

        /// <summary>After the machine's clock was ahead for a while, nothing takes longer than it would from now on.</summary>
        public void CorrectTimes(Settings settings, DateTime now)
        {
            var statueWork = TimeSpan.FromMinutes(settings.Get<SettingsSquareStatueScriptable>().Data.timeToGenerateMins);
            foreach (var building in player.LinkCity(settings).buildingsData)
            {
                if (building.collectDataStartTime > now)
                    building.collectDataStartTime = now;
                var goal = building.cityBuildingStatus == BuildingStatus.BUILDING ? building.GetBuildingData() : building.GetBuildingData()?.GetNextLevelBuilding()?.Data;
                var work = CityBuildingFamily.IsStatueWorking(building) ? statueWork
                    : goal is null ? TimeSpan.MaxValue : TimeSpan.FromSeconds(goal.secondsToBuild);
                if (building.endDateTime - now > work)
                    building.endDateTime = now + work;
            }
        }

        /// <summary>Counts what city, collections and gallery add to the player's net worth, and the level that this gives.</summary>
        public void CountNetWorth(Settings settings)
        {
            player.CountExhibits(settings);
            player.Status.CountCity(player.LinkCity(settings), settings.Get<SettingsNetworthConfigScriptable>().Data, settings.Get<SettingsMilestoneNetworthScriptable>().Data);
        }
    }
}

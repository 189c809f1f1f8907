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

        /// <summary>Counts what city, collections, gallery and skins add to the player's net worth, and the level that this gives.</summary>
        public void CountNetWorth(Settings settings)
        {
            player.CountExhibits(settings);
            player.Status.skinsNetworth = player.Get<PlayerSkinsData>().CountNetworth(settings.Get<SettingsSkinsScriptable>().Data);
            player.Status.CountCity(player.LinkCity(settings), settings.Get<SettingsNetworthConfigScriptable>().Data, settings.Get<SettingsMilestoneNetworthScriptable>().Data);
        }
    }
}

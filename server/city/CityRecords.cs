namespace Vantor.Server;

/// <summary>Adds methods for the player's city and net worth.</summary>
public static class CityRecords
{
    extension(Player player)
    {
        /// <summary>Returns the player's city, with its buildings, lots and statues linked to their settings.</summary>
        public PlayerCityData LinkCity(Settings settings)
        {
            player.City.AdjustReferences(settings.Get<DatabaseBuildingsScriptable>(), settings.Get<DatabaseLotsScriptable>(), settings.Get<DatabaseStatueBuildingsScriptable>());
            return player.City;
        }

        /// <summary>Recalculates the player's net worth from city, collections, gallery and skins, and the net worth level that it gives.</summary>
        public void CountNetWorth(Settings settings)
        {
            player.CountExhibits(settings);
            player.Status.skinsNetworth = player.Get<PlayerSkinsData>().CountNetworth(settings.Get<SettingsSkinsScriptable>().Data);
            player.Status.CountCity(player.LinkCity(settings), settings.Get<SettingsNetworthConfigScriptable>().Data, settings.Get<SettingsMilestoneNetworthScriptable>().Data);
        }
    }
}

namespace Vantor.Server;

/// <summary>Links the player's city to its settings, and calculates the player's net worth.</summary>
public static class PlayerCityExtensions
{
    extension(Player player)
    {
        /// <summary>Returns the player's city, with its buildings, lots and statues linked to their settings.</summary>
        public PlayerCityData GetCityWithSettings(Settings settings)
        {
            player.City.LinkToSettings(settings.Get<DatabaseBuildingsScriptable>(), settings.Get<DatabaseLotsScriptable>(),
                settings.Get<DatabaseStatueBuildingsScriptable>());
            return player.City;
        }

        /// <summary>Recalculates the player's net worth from the city, collections, gallery and skins. Also updates the net worth level.</summary>
        public void UpdateNetworth(Settings settings)
        {
            player.UpdateCollectionAndGalleryNetworth(settings);
            player.Status.skinsNetworth = player.Get<PlayerSkinsData>().CalculateNetworth(settings.Get<SettingsSkinsScriptable>().Data);

            var city = player.GetCityWithSettings(settings);
            var networthSettings = settings.Get<SettingsNetworthConfigScriptable>().Data;
            var levelSettings = settings.Get<SettingsMilestoneNetworthScriptable>().Data;
            player.Status.UpdateCityNetworth(city, networthSettings, levelSettings);
        }
    }
}

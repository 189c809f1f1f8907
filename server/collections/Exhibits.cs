namespace Vantor.Server;

/// <summary>What collections and gallery add to a player's net worth.</summary>
public static class Exhibits
{
    extension(Player player)
    {
        public void CountExhibits(Settings settings)
        {
            player.Status.collectionNetWorth = settings.Get<SettingsCollectionsScriptable>().Data.GetTotalNetworth(player.Get<PlayerCollections>().collections);
            player.Status.galleryNetWorth = player.Get<PlayerGallery>().Count(player, settings);
        }

        /// <summary>The player's own building, in which he can do something; refused while it is a ruin.</summary>
        public BuildingSaveData FindWorking(string playerBuildingId, BuildingType type, Settings settings)
        {
            var building = player.LinkCity(settings).GetBuildingSaveData(playerBuildingId);
            if (building?.buildingType != type)
                throw Refusal.NotFound("The player has no such building");
            Refusal.Unless(building.cityBuildingStatus == BuildingStatus.NORMAL, "The building must be repaired first");
            return building;
        }
    }
}

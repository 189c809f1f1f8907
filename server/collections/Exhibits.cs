namespace Vantor.Server;

/// <summary>Calculates what collections and gallery add to a player's net worth.</summary>
public static class Exhibits
{
    extension(Player player)
    {
        public void CountExhibits(Settings settings)
        {
            player.Status.collectionNetWorth = settings.Get<SettingsCollectionsScriptable>().Data.GetTotalNetworth(player.Get<PlayerCollections>().collections);
            player.Status.galleryNetWorth = player.Get<PlayerGallery>().Count(player, settings);
        }
    }
}

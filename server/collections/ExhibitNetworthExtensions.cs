namespace Vantor.Server;

/// <summary>Calculates how much the player's collections and gallery add to the net worth.</summary>
public static class ExhibitNetworthExtensions
{
    extension(Player player)
    {
        public void UpdateCollectionAndGalleryNetworth(Settings settings)
        {
            player.Status.collectionNetWorth = settings.Get<SettingsCollectionsScriptable>().Data.GetTotalNetworth(player.Get<CollectionsRecord>().collections);
            player.Status.galleryNetWorth = player.Get<GalleryRecord>().CalculateGalleryNetworth(player, settings);
        }
    }
}

namespace Vantor.Server;

/// <summary>Calculates what collections and gallery add to a player's net worth.</summary>
public static class ExhibitNetWorthExtensions
{
    extension(Player player)
    {
        public void UpdateExhibitNetWorth(Settings settings)
        {
            player.Status.collectionNetWorth = settings.Get<SettingsCollectionsScriptable>().Data.GetTotalNetworth(player.Get<CollectionsRecord>().collections);
            player.Status.galleryNetWorth = player.Get<GalleryRecord>().GetNetworth(player, settings);
        }
    }
}

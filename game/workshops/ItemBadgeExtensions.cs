namespace Vantor;

/// <summary>Checks for badges: where an item can be placed, what is new in the album, and whether missing items can be found.</summary>
public static class ItemBadgeExtensions
{
    extension(NotificationHelper)
    {
        public static bool CanPlaceOnCleaning(RuntimeItemData item) =>
            item.state == ItemState.DIRTY && DataContainers.Get<RuntimeCleaningScriptable>().Data.HasEmptySlot();

        public static bool CanPlaceOnRepairShop(RuntimeItemData item) =>
            item.state == ItemState.BROKEN && DataContainers.Get<RuntimeRepairShopScriptable>().Data.HasEmptySlot();

        /// <summary>Returns the number of known items that the player hasn't looked at in the album.</summary>
        public static int GetNewItemsOnCatalog() =>
            DataContainers.Get<RuntimeCatalogScriptable>().Data.GetTotalAmount()
            - PlayerPrefs.GetObject<List<string>>(CatalogMenuView.ADVISE_NEW_CATALOG_ITEM_KEY, []).Count;

        /// <summary>Returns true if an auction that is open to the player may contain an item that this collection lacks.</summary>
        public static bool HasAvailableAuctionWithItemFromCollection(string collectionId) =>
            DataContainers.Get<RuntimeCollectionsScriptable>().CurrentData.GetCollectionSaveByCollectionId(collectionId)?.GetItemsOfInterest() is
            {
                Count: > 0
            } wanted
            && DataContainers.Get<DatabaseAuctionsScriptable>()
                .HasAvailableAuctionWithOneOfItems(wanted, DataContainers.Get<RuntimePlayerStatusScriptable>().Data.level, includeFTUE: false);
    }
}

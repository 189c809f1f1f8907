namespace Vantor;

/// <summary>Where an item could go, and what waits there.</summary>
public static class ItemPlaces
{
    extension(NotificationHelper)
    {
        public static bool CanPlaceOnCleaning(RuntimeItemData item) =>
            item.state == ItemState.DIRTY && Containers.Get<RuntimeCleaningScriptable>().Data.HasEmptySlot();

        public static bool CanPlaceOnRepairShop(RuntimeItemData item) =>
            item.state == ItemState.BROKEN && Containers.Get<RuntimeRepairShopScriptable>().Data.HasEmptySlot();

        /// <summary>Discovered kinds at which the player has not looked yet.</summary>
        public static int GetNewItemsOnCatalog() =>
            Containers.Get<RuntimeCatalogScriptable>().Data.GetTotalAmount() - PlayerPrefs.GetObject<List<string>>(CatalogMenuView.ADVISE_NEW_CATALOG_ITEM_KEY, []).Count;

        /// <summary>Whether the player could find now what a collection of his is missing.</summary>
        public static bool HasAvailableAuctionWithItemFromCollection(string collectionId) =>
            Containers.Get<RuntimeCollectionsScriptable>().CurrentData.GetCollectionSaveByCollectionId(collectionId)?.GetItemsOfInterest() is { Count: > 0 } wanted
            && Containers.Get<DatabaseAuctionsScriptable>().HasAvailableAuctionWithOneOfItems(wanted, Containers.Get<RuntimePlayerStatusScriptable>().Data.level, includeFTUE: false);
    }
}

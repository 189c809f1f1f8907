namespace Vantor;

/// <summary>Finds out whether items, collections and the album of all items need a badge.</summary>
public static class ItemNotificationConditionExtensions
{
    extension(NotificationHelper)
    {
        public static bool CanPlaceOnCleaning(RuntimeItemData item) =>
            item.state == ItemState.DIRTY && GameData.Get<RuntimeCleaningScriptable>().Data.HasEmptySlot();

        public static bool CanPlaceOnRepairShop(RuntimeItemData item) =>
            item.state == ItemState.BROKEN && GameData.Get<RuntimeRepairShopScriptable>().Data.HasEmptySlot();

        /// <summary>Returns how many of the items in the album the player hasn't looked at yet.</summary>
        public static int GetNewItemsOnCatalog() =>
            GameData.Catalog.GetTotalAmount()
            - PlayerPrefs.GetObject<List<string>>(CatalogMenuView.ADVISE_NEW_CATALOG_ITEM_KEY, []).Count;

        /// <summary>Returns true if the player can enter an auction that may contain an item that this collection lacks.</summary>
        public static bool HasAvailableAuctionWithItemFromCollection(string collectionId) =>
            GameData.Collections.GetCollectionSaveByCollectionId(collectionId)?.GetItemsOfInterest() is
            {
                Count: > 0
            } missingItems
            && GameData.Get<DatabaseAuctionsScriptable>()
                .HasAvailableAuctionWithOneOfItems(missingItems, GameData.PlayerStatus.level, includeFTUE: false);
    }
}

namespace Vantor;

/// <summary>Finds out whether items, collections and the album of all items need a badge.</summary>
public static class ItemNotificationConditionExtensions
{
    extension(NotificationHelper)
    {
        public static bool CanPlaceOnCleaning(RuntimeItemData item) =>
            item.state == ItemState.DIRTY && GameData.Laundry.HasEmptySlot();

        public static bool CanPlaceOnRepairShop(RuntimeItemData item) =>
            item.state == ItemState.BROKEN && GameData.RepairShop.HasEmptySlot();

        /// <summary>Returns how many of the items in the album the player hasn't looked at yet.</summary>
        public static int GetNewItemsOnCatalog()
        {
            var viewedItems = PlayerPrefs.GetObject<List<string>>(CatalogMenuView.ADVISE_NEW_CATALOG_ITEM_KEY, []);
            return GameData.Catalog.GetTotalAmount() - viewedItems.Count;
        }

        /// <summary>Returns true if the player can enter an auction that may contain an item that this collection lacks.</summary>
        public static bool HasAvailableAuctionWithItemFromCollection(string collectionId)
        {
            var missingItems = GameData.Collections.GetCollectionSaveByCollectionId(collectionId)?.GetItemsOfInterest();
            if (missingItems is null or { Count: 0 })
                return false;

            // the auctions of the tutorial (FTUE) don't count
            var auctions = GameData.Get<DatabaseAuctionsScriptable>();
            return auctions.HasAvailableAuctionWithOneOfItems(missingItems, GameData.PlayerStatus.level, includeFTUE: false);
        }
    }
}

namespace Vantor;

/// <summary>Checks whether the player's collections need an item.</summary>
public static class CollectionItemExtensions
{
    extension(NotificationHelper)
    {
        /// <summary>Returns whether the player has discovered this kind of item.</summary>
        public static bool HasDicoveredItem(RuntimeItemData item) =>
            GameData.Catalog.GetCatalogSaveDataByItemConfigId(item.itemConfigId) is not null;

        public static bool HasDicoveredItem(string itemConfigId) => GameData.Catalog.HasDiscoveredItem(itemConfigId);

        /// <summary>Returns the clean, undamaged items that the player can place in a collection now. Contains only one item of each kind.</summary>
        public static List<RuntimeItemData> GetItemsPlaceableOnCollections()
        {
            var collections = GameData.Collections;
            var oneItemOfEachKind = GameData.Inventory.GetNonRepeatingItems(ItemState.NORMAL);
            return oneItemOfEachKind.FindAll(item =>
            {
                var isCollectionEnabled = item.Definition.GetCollection()?.IsEnable() == true;
                return isCollectionEnabled && collections.HasEmptySlotForKind(item.itemConfigId);
            });
        }

        /// <summary>Returns whether the item must be kept for a Big 5 collection, because this collection still has an empty slot for it.</summary>
        public static bool CanPlaceThisItemOnlyOnCollections(RuntimeItemData item)
        {
            var collection = item.Definition.GetCollection();
            if (collection is null || collection.collectionType != CollectionType.BIG_5)
                return false;

            // all slots are empty if the player hasn't started the collection
            var progress = GameData.Collections.GetCollectionSaveByCollectionId(collection.collectionId);
            if (progress is null)
                return true;

            // a Big 5 collection that has been completed needs no further items
            if (progress.timesCompleted > 0)
                return false;

            var slotForItem = Array.Find(collection.slotsData, slot => slot.itemConfigId == item.itemConfigId);
            return slotForItem is not null && !progress.placedItemsSlot.Contains(slotForItem.slotNumber);
        }

        /// <summary>Returns whether the player's collections need the item.</summary>
        public static bool IsImportant(RuntimeItemData item) => GameData.Get<RuntimeCollectionsScriptable>().PlayerData.NeedsItem(item);

        /// <summary>Returns whether the player has a clean, undamaged item of this kind that can be placed in a collection now.</summary>
        public static bool CanPlaceOnCollections(RuntimeItemData item) =>
            GetItemsPlaceableOnCollections().Exists(placeableItem => placeableItem.itemConfigId == item.itemConfigId);
    }
}

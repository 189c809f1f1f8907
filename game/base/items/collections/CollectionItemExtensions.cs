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
            return GameData.Inventory.GetNonRepeatingItems(ItemState.NORMAL)
                .FindAll(item => item.Definition.GetCollection()?.IsEnable() == true
                    && collections.CheckAnyCollectionSaveNeedItemByItemConfigId(item.itemConfigId));
        }

        /// <summary>Returns whether the item's Big 5 collection still has an empty slot for it. The item can then only be placed in this collection.</summary>
        public static bool CanPlaceThisItemOnlyOnCollections(RuntimeItemData item)
        {
            if (item.Definition.GetCollection() is not { collectionType: CollectionType.BIG_5 } collection)
                return false;

            var saves = GameData.Collections.collectionsSaveData;
            if (saves.Find(save => save.collectionId == collection.collectionId) is not { } save)
                return true;

            // a Big 5 collection that has been completed needs no further items
            return save.timesCompleted == 0
                && Array.Find(collection.slotsData, slot => slot.itemConfigId == item.itemConfigId) is { } slot
                && !save.placedItemsSlot.Contains(slot.slotNumber);
        }

        /// <summary>Returns whether the player's collections need the item.</summary>
        public static bool IsImportant(RuntimeItemData item) => GameData.Get<RuntimeCollectionsScriptable>().PlayerData.NeedsItem(item);

        public static bool CanPlaceOnCollections(RuntimeItemData item) =>
            GetItemsPlaceableOnCollections().Exists(placeableItem => placeableItem.itemConfigId == item.itemConfigId);
    }
}

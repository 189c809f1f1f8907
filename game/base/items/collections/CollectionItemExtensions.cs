namespace Vantor;

/// <summary>Checks whether the player's collections need an item.</summary>
public static class CollectionItemExtensions
{
    extension(NotificationHelper)
    {
        /// <summary>Returns whether the player has discovered this kind of item.</summary>
        public static bool HasDicoveredItem(RuntimeItemData item) =>
            DataContainers.Get<RuntimeCatalogScriptable>().Data.GetCatalogSaveDataByItemConfigId(item.itemConfigId) is not null;

        public static bool HasDicoveredItem(string itemConfigId) => DataContainers.Get<RuntimeCatalogScriptable>().Data.HasDiscoveredItem(itemConfigId);

        /// <summary>Returns one undamaged item of each kind that can be placed in a collection now.</summary>
        public static List<RuntimeItemData> GetItemsPlaceableOnCollections()
        {
            var collections = DataContainers.Get<RuntimeCollectionsScriptable>().CurrentData;
            return DataContainers.Get<RuntimePlayerInventoryScriptable>().Data.GetNonRepeatingItems(ItemState.NORMAL)
                .FindAll(item => item.Kind.GetCollection()?.IsEnable() == true && collections.CheckAnyCollectionSaveNeedItemByItemConfigId(item.itemConfigId));
        }

        /// <summary>Returns whether the item is still missing in its Big 5 collection. Such an item can't be used for anything else.</summary>
        public static bool CanPlaceThisItemOnlyOnCollections(RuntimeItemData item)
        {
            if (item.Kind.GetCollection() is not { collectionType: CollectionType.BIG_5 } collection)
                return false;
            var saves = DataContainers.Get<RuntimeCollectionsScriptable>().CurrentData.collectionsSaveData;
            if (saves.Find(save => save.collectionId == collection.collectionId) is not { } save)
                return true;
            // a Big 5 collection can only be completed once
            return save.timesCompleted == 0
                && Array.Find(collection.slotsData, slot => slot.itemConfigId == item.itemConfigId) is { } slot
                && !save.placedItemsSlot.Contains(slot.slotNumber);
        }

        /// <summary>Returns whether the player's collections need the item.</summary>
        public static bool IsImportant(RuntimeItemData item) => DataContainers.Get<RuntimeCollectionsScriptable>().PlayerData.NeedsItem(item);

        public static bool CanPlaceOnCollections(RuntimeItemData item) =>
            GetItemsPlaceableOnCollections().Exists(placeableItem => placeableItem.itemConfigId == item.itemConfigId);
    }
}

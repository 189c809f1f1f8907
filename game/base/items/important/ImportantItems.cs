namespace Vantor;

/// <summary>What the player's collections make of an item.</summary>
public static class ImportantItems
{
    const string IMPORTANT_ITEM_CHECKED_FEATURES = "important_item_checked_features";

    extension(NotificationHelper)
    {
        /// <summary>Whether the catalog knows its kind.</summary>
        public static bool HasDicoveredItem(RuntimeItemData item) =>
            Containers.Get<RuntimeCatalogScriptable>().Data.GetCatalogSaveDataByItemConfigId(item.itemConfigId) is not null;

        public static bool HasDicoveredItem(string itemConfigId) => Containers.Get<RuntimeCatalogScriptable>().Data.HasDiscoveredItem(itemConfigId);

        /// <summary>One item of each kind that a collection waits for now.</summary>
        public static List<RuntimeItemData> GetItemsPlaceableOnCollections()
        {
            var collections = Containers.Get<RuntimeCollectionsScriptable>().CurrentData;
            return Containers.Get<RuntimePlayerInventoryScriptable>().Data.GetNonRepeatingItems(ItemState.NORMAL)
                .FindAll(item => item.Kind.GetCollection()?.IsEnable() == true && collections.CheckAnyCollectionSaveNeedItemByItemConfigId(item.itemConfigId));
        }

        /// <summary>Whether its big-five collection still waits for it: such an item goes nowhere else.</summary>
        public static bool CanPlaceThisItemOnlyOnCollections(RuntimeItemData item)
        {
            if (item.Kind.GetCollection() is not { collectionType: CollectionType.BIG_5 } collection)
                return false;
            var saves = Containers.Get<RuntimeCollectionsScriptable>().CurrentData.collectionsSaveData;
            if (saves.Find(save => save.collectionId == collection.collectionId) is not { } save)
                return true;
            // one completion is all that a big-five collection has
            return save.timesCompleted == 0
                && Array.Find(collection.slotsData, slot => slot.itemConfigId == item.itemConfigId) is { } slot && !save.placedItemsSlot.Contains(slot.slotNumber);
        }

        /// <summary>Whether the player's collections would miss it.</summary>
        public static bool IsImportant(RuntimeItemData item) => Containers.Get<RuntimeCollectionsScriptable>().PlayerData.Needs(item);

        /// <summary>Asks before an item that a collection needs is given away, until the player has once said yes in this feature. False: he keeps it.</summary>
        public static async Task<bool> CheckAndConfirmImportantItem(GameFeature feature, RuntimeItemData item)
        {
            if (!IsImportant(item))
                return true;
            // no lesson is about such a thing: whoever takes one goes his own way
            Containers.Get<RuntimePlayerTutorialScriptable>().currentTutorialController?.StopTutorial();
            var asked = PlayerPrefs.GetObject<List<GameFeature>>(IMPORTANT_ITEM_CHECKED_FEATURES, []);
            if (asked.Contains(feature))
                return true;
            var answer = new WaitForEvent<OnImportantItemConfirmation>();
            try
            {
                Send(new TriggerOpenPopup(ImportantItemConfirmationView.PageName));
            }
            catch
            {
                answer.Cancel();
                throw;
            }
            var isGivenAway = (await answer.Task).accepted;
            if (isGivenAway)
                PlayerPrefs.SetObject<List<GameFeature>>(IMPORTANT_ITEM_CHECKED_FEATURES, [.. asked, feature]);
            return isGivenAway;
        }

        public static bool CanPlaceOnCollections(RuntimeItemData item) => GetItemsPlaceableOnCollections().Exists(one => one.itemConfigId == item.itemConfigId);
    }
}

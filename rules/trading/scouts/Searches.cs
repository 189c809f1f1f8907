namespace Vantor.SettingsData;

/// <summary>Where a collector's scout searches, and what there is for her to find.</summary>
public static class Searches
{
    extension(MapGameplayPinsData pins)
    {
        /// <summary>The pin of a collection or category; none when it has none.</summary>
        public GameplayPinData? FindSearchedPin(ScoutType type, string id) => pins.gameplayPinsData.Find(pin => pin.enableOnMap && pin.IsSearchedFor(type, id));
    }

    extension(GameplayPinData pin)
    {
        public bool IsSearchedFor(ScoutType type, string id) => pin.trackingId == id
            && pin.mapPinType == type switch { ScoutType.COLLECTION => MapPinType.COLLECTION, ScoutType.CATEGORY => MapPinType.CATEGORY, _ => MapPinType.NONE } && type != ScoutType.NONE;

        public bool CanHold(string itemConfigId, int level) => pin.auctionsData.Exists(offer => offer.auction?.GetAvailableAuctionItems(level).ContainsKey(itemConfigId) == true);
    }

    extension(CollectionData collection)
    {
        /// <summary>Great finds, and what a season or a special auction brings, nobody looks for.</summary>
        public bool IsSearched => collection.collectionType == CollectionType.NORMAL && collection.collectionSubType != $"{CollectionSubType.SEASONAL}";

        /// <summary>What is neither in the collection nor in the storage.</summary>
        public List<string> FindMissing(CollectionSaveData? save, PlayerInventoryData inventory) =>
            [.. collection.slotsData.Where(slot => save?.SlotItemHasPlaced(slot.slotNumber) != true && !inventory.ContainsNormalStateItem(slot.itemConfigId)).Select(static slot => slot.itemConfigId)];
    }

    extension(DatabaseItemsScriptable items)
    {
        /// <summary>The kinds of a category that the player has never had.</summary>
        public List<string> FindUndiscovered(string category, Func<string, bool> isDiscovered) =>
            [.. items.items.Select(static kind => kind.Data).Where(kind => kind.category == category && !kind.excludeFromCatalog && !isDiscovered(kind.id)).Select(static kind => kind.id)];
    }
}

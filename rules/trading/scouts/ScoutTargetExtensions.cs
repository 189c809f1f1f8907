namespace Vantor.SettingsData;

/// <summary>Determines for which collections and categories a scout can search, and which items can be found for them.</summary>
public static class ScoutTargetExtensions
{
    extension(MapGameplayPinsData pins)
    {
        /// <summary>Returns the map pin at which a scout finds the items of this collection or category, or null if there is none.</summary>
        public GameplayPinData? FindScoutSearchPin(ScoutType scoutType, string searchTargetId) =>
            pins.gameplayPinsData.Find(pin => pin.enableOnMap && pin.IsScoutSearchPin(scoutType, searchTargetId));
    }

    extension(GameplayPinData pin)
    {
        /// <summary>Checks whether a scout finds the items of this collection or category at the pin.</summary>
        public bool IsScoutSearchPin(ScoutType scoutType, string searchTargetId)
        {
            var hasMatchingType = scoutType switch
            {
                ScoutType.COLLECTION => pin.mapPinType == MapPinType.COLLECTION,
                ScoutType.CATEGORY => pin.mapPinType == MapPinType.CATEGORY,
                _ => false,
            };
            return hasMatchingType && pin.trackingId == searchTargetId;
        }

        /// <summary>Checks whether a player of this level can win the item in one of the pin's auctions.</summary>
        public bool CanContainItem(string itemConfigId, int playerLevel) =>
            pin.auctionsData.Exists(entry => entry.auction?.GetAvailableAuctionItems(playerLevel).ContainsKey(itemConfigId) == true);
    }

    extension(CollectionData collection)
    {
        /// <summary>True if a scout can search for the items of this collection. This isn't possible for big-five, special and seasonal collections.</summary>
        public bool IsCollectionSearchableByScouts =>
            collection.collectionType == CollectionType.NORMAL && collection.collectionSubType != $"{CollectionSubType.SEASONAL}";

        /// <summary>Returns the ids of the items that are missing in the player's collection.
        /// Items that the player has in the inventory are left out, unless they are dirty or broken.</summary>
        public List<string> FindUnownedItemIds(CollectionSaveData? savedCollection, PlayerInventoryData inventory)
        {
            var missingItemIds = new List<string>();
            foreach (var slot in collection.slotsData)
            {
                var isPlaced = savedCollection?.IsSlotFilled(slot.slotNumber) == true;
                if (!isPlaced && !inventory.ContainsNormalStateItem(slot.itemConfigId))
                    missingItemIds.Add(slot.itemConfigId);
            }

            return missingItemIds;
        }
    }

    extension(DatabaseItemsScriptable items)
    {
        /// <summary>Returns the ids of the items in a category that the player hasn't discovered yet.</summary>
        public List<string> FindUndiscoveredItemIds(string category, Func<string, bool> isDiscovered)
        {
            var kindsInCategory = items.items.Select(static kind => kind.Data).Where(kind => kind.category == category && !kind.excludeFromCatalog);
            return [.. kindsInCategory.Select(static kind => kind.id).Where(id => !isDiscovered(id))];
        }
    }
}

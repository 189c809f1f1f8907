namespace Vantor.Server;

/// <summary>Reported when the player has received a new item, but not when an item returns from a building.</summary>
public sealed record ItemReceivedEvent(RuntimeItemData Item) : PlayerEvent;

/// <summary>Moves items into and out of a player's storage.</summary>
public static class PlayerItemExtensions
{
    extension(Player player)
    {
        /// <summary>Adds a new item to the player's storage and catalog, and marks it as new.</summary>
        public void AddNewItem(RuntimeItemData item, DateTime now)
        {
            item.isNew = true;
            player.Inventory.itemsData.Add(item);
            player.DiscoveredItemCatalog.AddItem(item, now);
            player.ReportEvent(new ItemReceivedEvent(item));
        }

        /// <summary>Returns an item from a building to the storage. Throws <see cref="ApiException"/> if the storage is full.</summary>
        /// <param name="ignoresStorageLimit">True to accept the item even if the storage is full.</param>
        public void ReturnItemToStorage(RuntimeItemData item, bool ignoresStorageLimit = false)
        {
            ApiException.ThrowUnless(ignoresStorageLimit || player.Inventory.HasSpace(), "The storage is full");
            player.Inventory.itemsData.Add(item);
        }

        /// <summary>Removes an item from the storage and returns it. Throws <see cref="ApiException"/> if it isn't there.</summary>
        public RuntimeItemData RemoveItem(string? playerItemId)
        {
            var item = player.Inventory.itemsData.Find(candidate => candidate.playerItemId == playerItemId)
                ?? throw ApiException.NotFound("The player has no such item");
            player.Inventory.itemsData.Remove(item);
            item.isNew = false;
            return item;
        }

        /// <summary>The player's catalog. At its first use, the items that the player owns are added to it.</summary>
        public ItemCatalogRecord DiscoveredItemCatalog
        {
            get
            {
                player.StartItemCatalog();
                return player.Get<ItemCatalogRecord>();
            }
        }

        /// <summary>Adds the items that the player owns to a new catalog. Does nothing if the catalog was already started.</summary>
        public void StartItemCatalog()
        {
            var catalog = player.Get<ItemCatalogRecord>();
            if (catalog.hasBegun)
                return;

            catalog.hasBegun = true;
            var parkedVehicles = player.City.parkingSpotsSaveData.Select(static spot => spot.vehicle).OfType<RuntimeItemData>();
            foreach (var item in player.Inventory.itemsData.Concat(parkedVehicles))
                catalog.AddItem(item, item.acquisitionDate);
        }
    }
}

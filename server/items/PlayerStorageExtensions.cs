namespace Vantor.Server;

/// <summary>The player has received a new item. Items that return from a building don't count.</summary>
public sealed record ItemReceivedEvent(RuntimeItemData Item) : PlayerEvent;

/// <summary>Moves items into and out of a player's storage.</summary>
public static class PlayerStorageExtensions
{
    extension(Player player)
    {
        /// <summary>Adds a new item to the storage and to the catalogue, and marks it as new.</summary>
        public void AddNewItem(RuntimeItemData item, DateTime now)
        {
            item.isNew = true;
            player.Inventory.itemsData.Add(item);
            player.Catalogue.AddItem(item, now);
            player.Report(new ItemReceivedEvent(item));
        }

        /// <summary>Returns an item from a building to the storage. Throws <see cref="ApiException"/> if the storage is full.</summary>
        /// <param name="evenIfFull">Accepts the item even if the storage is full.</param>
        public void ReturnItem(RuntimeItemData item, bool evenIfFull = false)
        {
            ApiException.ThrowUnless(evenIfFull || player.Inventory.HasSpace(), "The storage is full");
            player.Inventory.itemsData.Add(item);
        }

        /// <summary>Removes an item from the storage and returns it. Throws <see cref="ApiException"/> if it isn't there.</summary>
        public RuntimeItemData RemoveItem(string? playerItemId)
        {
            var item = player.Inventory.itemsData.Find(item => item.playerItemId == playerItemId) ?? throw ApiException.NotFound("The player has no such item");
            player.Inventory.itemsData.Remove(item);
            item.isNew = false;
            return item;
        }

        /// <summary>All item types that the player has ever owned. The first use adds the items that the player owns now.</summary>
        public CatalogueRecord Catalogue
        {
            get
            {
                var catalogue = player.Get<CatalogueRecord>();
                if (!catalogue.hasBegun)
                {
                    catalogue.hasBegun = true;
                    foreach (var item in player.Inventory.itemsData
                        .Concat(player.City.parkingSpotsSaveData.Select(static spot => spot.vehicle).OfType<RuntimeItemData>()))
                        catalogue.AddItem(item, item.acquisitionDate);
                }
                return catalogue;
            }
        }
    }
}

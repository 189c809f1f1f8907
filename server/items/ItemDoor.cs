namespace Vantor.Server;

/// <summary>The player has received a new item. Items that return from a building don't count.</summary>
public sealed record ItemReceived(RuntimeItemData Item) : Fact;

/// <summary>Moves items into and out of a player's storage.</summary>
public static class ItemDoor
{
    extension(Player player)
    {
        /// <summary>Adds a new item to the storage and to the catalogue, and marks it as new.</summary>
        public void Receive(RuntimeItemData item, DateTime now)
        {
            item.isNew = true;
            player.Inventory.itemsData.Add(item);
            player.Catalogue.Note(item, now);
            player.Report(new ItemReceived(item));
        }

        /// <summary>Returns an item from a building to the storage. Throws <see cref="Refusal"/> if the storage is full.</summary>
        /// <param name="evenIfFull">Accepts the item even if the storage is full.</param>
        public void TakeBack(RuntimeItemData item, bool evenIfFull = false)
        {
            Refusal.Unless(evenIfFull || player.Inventory.HasSpace(), "The storage is full");
            player.Inventory.itemsData.Add(item);
        }

        /// <summary>Removes an item from the storage and returns it. Throws <see cref="Refusal"/> if it isn't there.</summary>
        public RuntimeItemData HandOver(string? playerItemId)
        {
            var item = player.Inventory.itemsData.Find(item => item.playerItemId == playerItemId) ?? throw Refusal.NotFound("The player has no such item");
            player.Inventory.itemsData.Remove(item);
            item.isNew = false;
            return item;
        }

        /// <summary>All item types that the player has ever owned. The first use adds the items that the player owns now.</summary>
        public PlayerCatalogue Catalogue
        {
            get
            {
                var catalogue = player.Get<PlayerCatalogue>();
                if (!catalogue.hasBegun)
                {
                    catalogue.hasBegun = true;
                    foreach (var item in player.Inventory.itemsData.Concat(player.City.parkingSpotsSaveData.Select(static spot => spot.vehicle).OfType<RuntimeItemData>()))
                        catalogue.Note(item, item.acquisitionDate);
                }
                return catalogue;
            }
        }
    }
}

namespace Vantor.Server;

/// <summary>An item came to the player for the first time, from wherever: what returns from a building is none.</summary>
public sealed record ItemReceived(RuntimeItemData Item) : Fact;

/// <summary>The one way by which items come to a player's storage and leave it.</summary>
public static class ItemDoor
{
    extension(Player player)
    {
        /// <summary>Takes in a find. It is marked as new, and its kind stands in the catalogue from now on.</summary>
        public void Receive(RuntimeItemData item, DateTime now)
        {
            item.isNew = true;
            player.Inventory.itemsData.Add(item);
            player.Catalogue.Note(item, now);
            player.Report(new ItemReceived(item));
        }

        /// <summary>Takes back what was shown, for sale or worked on; refused when the storage is full.</summary>
        /// <param name="evenIfFull">For what the player must be able to take back at any time.</param>
        public void TakeBack(RuntimeItemData item, bool evenIfFull = false)
        {
            Refusal.Unless(evenIfFull || player.Inventory.HasSpace(), "The storage is full");
            player.Inventory.itemsData.Add(item);
        }

        /// <summary>Takes an item out of the storage; refused when it isn't there.</summary>
        public RuntimeItemData HandOver(string? playerItemId)
        {
            var item = player.Inventory.itemsData.Find(item => item.playerItemId == playerItemId) ?? throw Refusal.NotFound("The player has no such item");
            player.Inventory.itemsData.Remove(item);
            item.isNew = false;
            return item;
        }

        /// <summary>Every kind that the player ever owned. It begins with what he owns when it is first asked for.</summary>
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

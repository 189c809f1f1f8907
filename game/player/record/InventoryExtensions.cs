using Oskel.Events;
using Vantor.Events;

namespace Vantor.RuntimeData;

/// <summary>What the client lets an inventory do beyond its look-ups: tell others of items that come and go.</summary>
public static class InventoryExtensions
{
    extension(PlayerInventoryData inventory)
    {
        public void AddItem(RuntimeItemData item)
        {
            inventory.itemsData.Add(item);
            EventManager.Instance.DispatchEvent(new OnPlayerInventoryItemAdded(item));
        }

        public void RemoveItem(RuntimeItemData item)
        {
            if (inventory.itemsData.Remove(item))
                EventManager.Instance.DispatchEvent(new OnPlayerInventoryItemRemoved(item));
        }

        public void RemoveItem(string playerItemId) => inventory.RemoveItem(inventory.GetByPlayerItemId(playerItemId));

        public void RemoveAllItems()
        {
            foreach (var item in inventory.itemsData.ToArray())
                inventory.RemoveItem(item);
        }
    }
}

namespace Vantor.RuntimeData;

/// <summary>Changes the player's inventory, and sends events about items that are added or removed.</summary>
public static class PlayerInventoryExtensions
{
    extension(PlayerInventoryData inventory)
    {
        /// <summary>Sends an event about the new items in a server response. Called just before the response is applied.</summary>
        public void CheckChanges(PlayerInventoryData newInventory)
        {
            var knownIds = inventory.itemsData.Select(static item => item.playerItemId).ToHashSet();
            var newItems = newInventory.itemsData.FindAll(item => !knownIds.Contains(item.playerItemId));
            if (newItems.Count == 0)
                return;

            // links the items to the settings of their kinds
            GameData.Items.AdjustItemsReferences(newItems);
            Send(new OnNewItemsInInventory(newItems));
        }

        /// <summary>Replaces the items with those from the server. The list object stays the same, because other objects refer to it.</summary>
        public void UpdateValues(PlayerInventoryData newInventory)
        {
            inventory.itemsLimitCount = newInventory.itemsLimitCount;
            inventory.itemsData.Clear();
            inventory.itemsData.AddRange(newInventory.itemsData);
            GameData.Items.AdjustItemsReferences(inventory.itemsData);

            // other balances may still wait for rewards that fly to them
            Send(new TriggerUpdateAllUpdatableValueEvent(isForStorageOnly: true));
        }

        public void AddItem(RuntimeItemData item)
        {
            inventory.itemsData.Add(item);
            Send(new OnPlayerInventoryItemAdded(item));
        }

        /// <summary>Removes an item. Compares only the IDs, because the server may have sent a new copy of the item since.</summary>
        public void RemoveItem(RuntimeItemData item)
        {
            if (inventory.itemsData.RemoveAll(ownItem => ownItem.playerItemId == item.playerItemId) > 0)
                Send(new OnPlayerInventoryItemRemoved(item));
        }

        public void RemoveItem(string playerItemId) => inventory.RemoveItem(inventory.GetByPlayerItemId(playerItemId));

        public void RemoveAllItems()
        {
            foreach (var item in inventory.itemsData.ToArray())
                inventory.RemoveItem(item);
        }

        /// <summary>Discards materials. The server's answer contains the reduced wallet.</summary>
        public Task<WebResult<GameResponseBase>> DeleteMaterial(CurrencyType materialType, int amount) =>
            InventoryRequests.PostRemoveMaterials(materialType, amount);
    }
}

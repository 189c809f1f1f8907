namespace Vantor.RuntimeData;

/// <summary>What the client lets an inventory do beyond its look-ups: tell others of items that come and go.</summary>
public static class InventoryExtensions
{
    extension(PlayerInventoryData inventory)
    {
        /// <summary>Announces the items that an answer brings; the answer is applied right after.</summary>
        public void CheckChanges(PlayerInventoryData newInventory)
        {
            var known = inventory.itemsData.Select(static item => item.playerItemId).ToHashSet();
            var newItems = newInventory.itemsData.FindAll(item => !known.Contains(item.playerItemId));
            if (newItems.Count == 0)
                return;
            Containers.Get<DatabaseItemsScriptable>().AdjustItemsReferences(newItems);
            Send(new OnNewItemsInInventory(newItems));
        }

        /// <summary>Takes the server's items; whoever holds the list sees them.</summary>
        public void UpdateValues(PlayerInventoryData newInventory)
        {
            inventory.itemsLimitCount = newInventory.itemsLimitCount;
            inventory.itemsData.Clear();
            inventory.itemsData.AddRange(newInventory.itemsData);
            Containers.Get<DatabaseItemsScriptable>().AdjustItemsReferences(inventory.itemsData);
            Send(new TriggerUpdateAllUpdatableValueEvent());
        }

        public void AddItem(RuntimeItemData item)
        {
            inventory.itemsData.Add(item);
            Send(new OnPlayerInventoryItemAdded(item));
        }

        /// <summary>Also when the server has sent the item anew since.</summary>
        public void RemoveItem(RuntimeItemData item)
        {
            if (inventory.itemsData.RemoveAll(one => one.playerItemId == item.playerItemId) > 0)
                Send(new OnPlayerInventoryItemRemoved(item));
        }

        public void RemoveItem(string playerItemId) => inventory.RemoveItem(inventory.GetByPlayerItemId(playerItemId));

        public void RemoveAllItems()
        {
            foreach (var item in inventory.itemsData.ToArray())
                inventory.RemoveItem(item);
        }

        /// <summary>Throws materials away; the answer's wallet lacks them.</summary>
        public Task<WebResult<GameResponseBase>> DeleteMaterial(CurrencyType materialType, int amount) => InventoryRequests.PostRemoveMaterials(materialType, amount);
    }
}

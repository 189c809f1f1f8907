namespace Vantor.RuntimeData;

/// <summary>
/// The items that the player has won in an auction, and those of them that are on the car. Items are compared by reference, because several may be alike.
/// </summary>
public class HaulData
{
    public RuntimePlayerHaulShopScriptable? playerHaulShopScriptable;
    public RuntimePlayerInventoryScriptable? inventoryScriptable;

    /// <summary>True if the player sold the other items with an ad, or with gems.</summary>
    public bool boughtAd, boughtHc;

    /// <summary>All items that were won, in that order.</summary>
    public List<RuntimeItemData> allItems = [];

    /// <summary>The extra item from the quiz. It is in the storage already, although the server doesn't know it yet.</summary>
    public RuntimeItemData? bonus;

    /// <summary>The items on the car, in the order in which they were loaded.</summary>
    public List<RuntimeItemData> carItems = [];

    /// <summary>The ids of the kinds of items that can't be taken off the car.</summary>
    public List<string> itemsCannotBeRemovedList = [];

    public bool HasSpaceOnCar => carItems.Count < playerHaulShopScriptable!.Data.CarSelectedTotalSlots;

    public bool HasSpaceOnInventory => carItems.Count < inventoryScriptable!.Data.GetEmptySpaces();

    /// <summary>True if the storage has no more free slots than the car, so that a larger car wouldn't help.</summary>
    public bool IsLimitedByStorage => inventoryScriptable!.Data.GetEmptySpaces() <= playerHaulShopScriptable!.Data.CarSelectedTotalSlots;

    public void AddItem(RuntimeItemData itemData) => AddItems([itemData]);

    public void AddItems(List<RuntimeItemData> itemsData)
    {
        allItems.AddRange(itemsData);
        Send(new OnItemsWon(itemsData));
    }

    /// <summary>
    /// Returns the items that come home if the player can't choose any more: those on the car, then one of each kind that a collection needs, then the most
    /// valuable ones, as far as there are slots.
    /// </summary>
    public IEnumerable<RuntimeItemData> GetItemsToTakeHome()
    {
        var room = Math.Min(playerHaulShopScriptable!.Data.CarSelectedTotalSlots, inventoryScriptable!.Data.GetEmptySpaces());
        var left = GetItemsNotOnCar().OrderByDescending(static item => item.price).ToList();
        return carItems.Concat(left.Where(IsNeededForCollection).DistinctBy(static item => item.itemConfigId)).Union(left).Take(room);
    }

    /// <summary>Checks whether a collection needs this item and the car doesn't carry another one of its kind.</summary>
    public bool IsNeededForCollection(RuntimeItemData item) => DataContainers.Get<RuntimeCollectionsScriptable>().PlayerData.HasEmptySlotFor(item)
        && !carItems.Exists(other => other.itemConfigId == item.itemConfigId);

    /// <summary>Puts all items on the car, without sending events.</summary>
    public void AddAllItems()
    {
        carItems.Clear();
        carItems.AddRange(allItems);
    }

    /// <summary>Takes all items off the car, without sending events.</summary>
    public void Clear() => carItems.Clear();

    public void AddItemOnCar(RuntimeItemData itemData)
    {
        carItems.Add(itemData);
        Send(new OnItemAddedOnCar(itemData));
    }

    public void RemoveItemFromCar(RuntimeItemData itemData)
    {
        carItems.Remove(itemData);
        Send(new OnItemRemovedFromCar(itemData));
    }

    public void SetItemsCannotBeRemoved(List<string> list) => itemsCannotBeRemovedList = list;

    public void AddItemCannotBeRemoved(string itemConfigId) => itemsCannotBeRemovedList.Add(itemConfigId);

    public bool CanRemove(RuntimeItemData runtimeItemData) => !itemsCannotBeRemovedList.Contains(runtimeItemData.itemConfigId);

    public bool IsItemOnCar(RuntimeItemData itemData) => carItems.Contains(itemData);

    public List<RuntimeItemData> GetItemsOnCar() => carItems;

    public List<RuntimeItemData> GetCarItems() => carItems;

    public List<RuntimeItemData> GetAllItems() => allItems;

    public List<RuntimeItemData> GetItemsNotOnCar() => allItems.FindAll(item => !carItems.Contains(item));

    /// <summary>Returns all won items, the best first.</summary>
    public List<RuntimeItemData> GetAllItemsSorted()
    {
        var order = new RuntimeSortFilterData();
        foreach (var sorter in (ReadOnlySpan<ItemSorter>)[ItemSorter.BIG_FIVE, ItemSorter.COLLECTION, ItemSorter.RARITY, ItemSorter.PRICE])
            order.SetSorter(sorter, descending: true);
        return order.FilterAndSortItems(allItems);
    }
}

public class RuntimeHaulScriptable : BaseScriptableObject
{
    public HaulData Data = new();

    public void ResetScriptable() => Data = new();

    public void Initialize(RuntimePlayerHaulShopScriptable playerHaulShopScriptable, RuntimePlayerInventoryScriptable inventoryScriptable)
    {
        Data.playerHaulShopScriptable = playerHaulShopScriptable;
        Data.inventoryScriptable = inventoryScriptable;
    }
}

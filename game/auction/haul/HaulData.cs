namespace Vantor.RuntimeData;

/// <summary>
/// The items that the player has won in an auction, and which of them are on the car. Items are compared by reference, because several may have the same data.
/// </summary>
public class HaulData
{
    public RuntimePlayerHaulShopScriptable? playerHaulShopScriptable;
    public RuntimePlayerInventoryScriptable? inventoryScriptable;

    /// <summary>Items that the player doesn't load on the car are sold. True if the player has watched an ad to get a better price for them.</summary>
    public bool boughtAd;

    /// <summary>True if the player has paid gems to get a better price for the items that aren't on the car.</summary>
    public bool boughtHc;

    /// <summary>All items that the player has won, in the order in which they were won.</summary>
    public List<RuntimeItemData> allItems = [];

    /// <summary>
    /// The extra item that the player has won in the price quiz. On this device it is already in the storage, but the server doesn't know it yet.
    /// </summary>
    public RuntimeItemData? quizBonusItem;

    /// <summary>The items on the car, in the order in which they were loaded.</summary>
    public List<RuntimeItemData> carItems = [];

    /// <summary>The config ids of the items that the player can't take off the car.</summary>
    public List<string> itemsCannotBeRemovedList = [];

    public bool HasSpaceOnCar => carItems.Count < playerHaulShopScriptable!.Data.CarAndTrailerItemSlotCount;

    public bool HasSpaceOnInventory => carItems.Count < inventoryScriptable!.Data.GetEmptySpaces();

    /// <summary>True if the free slots in the storage limit how many items the player can take home, so that more slots on the car wouldn't help.</summary>
    public bool IsLimitedByStorage => inventoryScriptable!.Data.GetEmptySpaces() <= playerHaulShopScriptable!.Data.CarAndTrailerItemSlotCount;

    public void AddItem(RuntimeItemData itemData) => AddItems([itemData]);

    public void AddItems(List<RuntimeItemData> itemsData)
    {
        allItems.AddRange(itemsData);
        Send(new OnItemsWon(itemsData));
    }

    /// <summary>
    /// Returns the items that the player gets if the game is closed before the car has left. These are the items on the car, then one of each kind that a
    /// collection needs, then the most valuable ones, until the car or the storage is full.
    /// </summary>
    public IEnumerable<RuntimeItemData> GetItemsToTakeHome()
    {
        var maxItemCount = Math.Min(playerHaulShopScriptable!.Data.CarAndTrailerItemSlotCount, inventoryScriptable!.Data.GetEmptySpaces());
        var itemsNotOnCar = GetItemsNotOnCar().OrderByDescending(static item => item.price).ToList();
        var neededItems = itemsNotOnCar.Where(IsNeededForCollection).DistinctBy(static item => item.itemConfigId);

        // "Union" adds only the items that aren't in the list yet
        return carItems.Concat(neededItems).Union(itemsNotOnCar).Take(maxItemCount);
    }

    /// <summary>Checks whether a collection needs this item. False if an item of the same kind is already on the car that takes the won items home.</summary>
    public bool IsNeededForCollection(RuntimeItemData item)
    {
        var hasEmptySlot = GameData.Get<RuntimeCollectionsScriptable>().PlayerData.HasEmptySlotFor(item);
        return hasEmptySlot && !carItems.Exists(other => other.itemConfigId == item.itemConfigId);
    }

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

    /// <summary>Returns all won items. The most important ones come first.</summary>
    public List<RuntimeItemData> GetAllItemsSorted()
    {
        // each sorter only decides the order of items that are equal for those before it
        var sortSettings = new RuntimeSortFilterData()
            .SetSorter(ItemSorter.BIG_FIVE, descending: true)
            .SetSorter(ItemSorter.COLLECTION, descending: true)
            .SetSorter(ItemSorter.RARITY, descending: true)
            .SetSorter(ItemSorter.PRICE, descending: true);
        return sortSettings.FilterAndSortItems(allItems);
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

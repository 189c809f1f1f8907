namespace Vantor.RuntimeData;

/// <summary>What the player won in an auction, and what of it goes on the car. Items are told apart by themselves, not by their values.</summary>
public class HaulData
{
    public RuntimePlayerHaulShopScriptable? playerHaulShopScriptable;
    public RuntimePlayerInventoryScriptable? inventoryScriptable;

    /// <summary>How the rest was sold: for an ad, or for gems.</summary>
    public bool boughtAd, boughtHc;

    /// <summary>In the order in which they were won.</summary>
    public List<RuntimeItemData> allItems = [];

    /// <summary>What the quiz gave on top. It has its place in the storage already, though the server doesn't know it yet.</summary>
    public RuntimeItemData? bonus;

    /// <summary>In the order in which they were put there.</summary>
    public List<RuntimeItemData> carItems = [];

    /// <summary>Kinds that stay on the car once they are there.</summary>
    public List<string> itemsCannotBeRemovedList = [];

    public bool HasSpaceOnCar => carItems.Count < playerHaulShopScriptable!.Data.CarSelectedTotalSlots;

    public bool HasSpaceOnInventory => carItems.Count < inventoryScriptable!.Data.GetEmptySpaces();

    /// <summary>A larger car would bring home no more than this one.</summary>
    public bool IsStorageTheLimit => inventoryScriptable!.Data.GetEmptySpaces() <= playerHaulShopScriptable!.Data.CarSelectedTotalSlots;

    public void AddItem(RuntimeItemData itemData) => AddItems([itemData]);

    public void AddItems(List<RuntimeItemData> itemsData)
    {
        allItems.AddRange(itemsData);
        Send(new OnItemsWon(itemsData));
    }

    /// <summary>What comes home if nobody chooses any more: what lies on the car, then one of each kind that a set still needs, and the dearest finds that still fit.</summary>
    public IEnumerable<RuntimeItemData> GetCarItemsFilledUp()
    {
        var room = Math.Min(playerHaulShopScriptable!.Data.CarSelectedTotalSlots, inventoryScriptable!.Data.GetEmptySpaces());
        var left = GetItemsNotOnCar().OrderByDescending(static item => item.price).ToList();
        return carItems.Concat(left.Where(IsNeeded).DistinctBy(static item => item.itemConfigId)).Union(left).Take(room);
    }

    /// <summary>A set waits for it. One of a kind is enough for today.</summary>
    public bool IsNeeded(RuntimeItemData item) => Containers.Get<RuntimeCollectionsScriptable>().PlayerData.WaitsFor(item) && !carItems.Exists(other => other.itemConfigId == item.itemConfigId);

    /// <summary>Puts everything on the car, without a word.</summary>
    public void AddAllItems()
    {
        carItems.Clear();
        carItems.AddRange(allItems);
    }

    /// <summary>Empties the car.</summary>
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

    /// <summary>The best first.</summary>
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

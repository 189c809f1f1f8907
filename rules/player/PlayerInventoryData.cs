namespace Vantor.RuntimeData;

/// <summary>The items that a player owns.</summary>
[PlayerRecord("PlayerInventoryData")]
public class PlayerInventoryData
{
    public int itemsLimitCount;

    /// <summary>All items of the player, in the order in which the server stores them.</summary>
    [StoredInSeparateRows(nameof(RuntimeItemData.playerItemId))]
    public List<RuntimeItemData> itemsData = [];

    /// <summary>How many items the player has received automatically, but hasn't seen yet. They don't take up space in the inventory.</summary>
    [JsonIgnore]
    public int unseenItems;

    /// <summary>How many items the player has brought home without the server knowing it yet. They already take up space in the inventory.</summary>
    [JsonIgnore]
    public int incomingItems;

    /// <summary>The material that the player has selected for deletion.</summary>
    [JsonIgnore]
    public BuildingMaterialsData? materialSelectedForDeletion;

    /// <summary>Returns the item with this id. Throws if there is none.</summary>
    public RuntimeItemData GetByPlayerItemId(string playerItemId) => itemsData.First(item => item.playerItemId == playerItemId);

    public RuntimeItemData GetByPlayerItemId(string playerItemId, ItemState state) =>
        itemsData.First(item => item.playerItemId == playerItemId && item.state == state);

    public RuntimeItemData? GetByItemConfigId(string itemConfigId) => itemsData.Find(item => item.itemConfigId == itemConfigId);

    public RuntimeItemData? GetByItemConfigId(string itemConfigId, ItemState state) =>
        itemsData.Find(item => item.itemConfigId == itemConfigId && item.state == state);

    public RuntimeItemData? GetItemByCategory(string category, ItemState? state = null) =>
        itemsData.Find(item => item.itemConfig?.Data.category == category && IsInState(item, state));

    public bool ContainsItem(RuntimeItemData item) => ContainsItem(item.itemConfigId, item.state);

    public bool ContainsItem(string itemConfigId, ItemState state) => GetByItemConfigId(itemConfigId, state) is not null;

    public bool ContainsNormalStateItem(string itemConfigId) => ContainsItem(itemConfigId, ItemState.NORMAL);

    /// <summary>Returns the matching item that the player can best do without, or null if there is none. This is the cheapest one. If several cost the same, an
    /// item that was already used in the league comes first, because it can't be used there again.</summary>
    public RuntimeItemData? FindLeastUsefulItem(Predicate<RuntimeItemData> matches) =>
        itemsData.FindAll(matches).MinBy(static item => (item.price, !item.leagueUsed));

    /// <summary>Returns those of the given ids for which the player has an item in this state.</summary>
    public List<string> GetItemsContains(List<string> itemConfigIds, ItemState state) => itemConfigIds.FindAll(id => ContainsItem(id, state));

    public int GetAmountItemByItemConfigId(string itemConfigId) => itemsData.Count(item => item.itemConfigId == itemConfigId);

    /// <summary>Returns the items in this state, or all if it is null.</summary>
    public List<RuntimeItemData> GetItems(ItemState? state = null) => itemsData.FindAll(item => IsInState(item, state));

    public int GetAmountItems(ItemState? state = null) => state is null ? itemsData.Count : itemsData.Count(item => IsInState(item, state));

    /// <summary>Returns the items in this state, or all if it is null. If there are several items of one kind, only the first one is included.</summary>
    public List<RuntimeItemData> GetNonRepeatingItems(ItemState? state = null) =>
        [.. itemsData.Where(item => IsInState(item, state)).DistinctBy(static item => item.itemConfig)];

    /// <summary>Checks whether an item is in this state. If the state is null, the result is always true.</summary>
    static bool IsInState(RuntimeItemData item, ItemState? state) => state is null || item.state == state;

    public bool HasSpace() => GetEmptySpaces() > 0;

    /// <summary>Returns how many more items fit in the inventory. The result is negative if there are too many.</summary>
    public int GetEmptySpaces() => itemsLimitCount - itemsData.Count + unseenItems - incomingItems;

    public bool HasExceededLimit() => GetEmptySpaces() < 0;

    public int GeItemsLimit() => itemsLimitCount;
}

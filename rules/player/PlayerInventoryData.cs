namespace Vantor.RuntimeData;

/// <summary>The items that a player owns.</summary>
[PlayerRecord("PlayerInventoryData")]
public class PlayerInventoryData
{
    public int itemsLimitCount;

    /// <summary>In the order in which the server keeps them.</summary>
    [OwnRows(nameof(RuntimeItemData.playerItemId))]
    public List<RuntimeItemData> itemsData = [];

    /// <summary>Finds that have come by themselves, and of which the player can't know yet: they take no room from what he brings home meanwhile.</summary>
    [JsonIgnore] public int unseen;

    /// <summary>Places for finds that the player has brought home, and of which the server has still to hear.</summary>
    [JsonIgnore] public int awaited;

    /// <summary>What the player is about to throw away.</summary>
    [JsonIgnore] public BuildingMaterialsData? materialSelectedForDeletion;

    /// <summary>The item with this id; there must be one.</summary>
    public RuntimeItemData GetByPlayerItemId(string playerItemId) => itemsData.First(item => item.playerItemId == playerItemId);

    public RuntimeItemData GetByPlayerItemId(string playerItemId, ItemState state) =>
        itemsData.First(item => item.playerItemId == playerItemId && item.state == state);

    public RuntimeItemData? GetByItemConfigId(string itemConfigId) => itemsData.Find(item => item.itemConfigId == itemConfigId);

    public RuntimeItemData? GetByItemConfigId(string itemConfigId, ItemState state) =>
        itemsData.Find(item => item.itemConfigId == itemConfigId && item.state == state);

    public RuntimeItemData? GetItemByCategory(string category, ItemState? state = null) =>
        itemsData.Find(item => item.itemConfig?.Data.category == category && Fits(item, state));

    public bool ContainsItem(RuntimeItemData item) => ContainsItem(item.itemConfigId, item.state);

    public bool ContainsItem(string itemConfigId, ItemState state) => GetByItemConfigId(itemConfigId, state) is not null;

    public bool ContainsNormalStateItem(string itemConfigId) => ContainsItem(itemConfigId, ItemState.NORMAL);

    /// <summary>Those of the given kinds of which an item in this state is there.</summary>
    public List<string> GetItemsContains(List<string> itemConfigIds, ItemState state) => itemConfigIds.FindAll(id => ContainsItem(id, state));

    public int GetAmountItemByItemConfigId(string itemConfigId) => itemsData.Count(item => item.itemConfigId == itemConfigId);

    public List<RuntimeItemData> GetItems(ItemState? state = null) => itemsData.FindAll(item => Fits(item, state));

    public int GetAmountItems(ItemState? state = null) => state is null ? itemsData.Count : itemsData.Count(item => Fits(item, state));

    /// <summary>The first item of each kind.</summary>
    public List<RuntimeItemData> GetNonRepeatingItems(ItemState? state = null) =>
        [.. itemsData.Where(item => Fits(item, state)).DistinctBy(static item => item.itemConfig)];

    static bool Fits(RuntimeItemData item, ItemState? state) => state is null || item.state == state;

    public bool HasSpace() => GetEmptySpaces() > 0;

    /// <summary>Below 0 when more is there than fits.</summary>
    public int GetEmptySpaces() => itemsLimitCount - itemsData.Count + unseen - awaited;

    public bool HasExceededLimit() => GetEmptySpaces() < 0;

    public int GeItemsLimit() => itemsLimitCount;
}

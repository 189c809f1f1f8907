namespace Vantor.SettingsData;

/// <summary>All collections.</summary>
public class CollectionsData : BaseData
{
    public CollectionData[] collections = [];
    public int rewardXpAddItem;
    public CostData? revealCollection;

    /// <summary>The price of a collector's scout.</summary>
    public CollectorScoutData? collectorScouts;

    public CollectionData? GetCollectionDataById(string collectionId) => Array.Find(collections, collection => collection.collectionId == collectionId);

    /// <summary>The collections that have a slot for a kind of item.</summary>
    public CollectionData[] GetCollectionsDataByItemId(string itemId) =>
        Array.FindAll(collections, collection => Array.Exists(collection.slotsData, slot => slot.itemConfigId == itemId));

    public CollectionData[] GetCollectionsDataByTypeAndRarity(CollectionType collectionType, Rarity rarity) =>
        Array.FindAll(collections, collection => collection.collectionType == collectionType && collection.rarity == rarity);

    public List<string> GetAllCollectionItems() => [.. collections.SelectMany(static collection => collection.GetItems())];

    /// <summary>Whether a collection outside of some records has a slot for a kind.</summary>
    public bool CheckAnyCollectionNeedItemByItemConfigId(string itemConfigId, List<CollectionSaveData>? ignoreSavedCollections = null) =>
        Array.Exists(collections, collection => !CheckIgnoreSavedCollection(collection.collectionId, ignoreSavedCollections) && collection.CheckCollectionNeedItemByItemConfigId(itemConfigId));

    public static bool CheckIgnoreSavedCollection(string collectionId, List<CollectionSaveData>? ignoreSavedCollections) =>
        ignoreSavedCollections?.Exists(save => save.collectionId == collectionId) ?? false;

    public int GetMaxPossibleNetworthForAll() => collections.Sum(static collection => collection.GetMaxPossibleNetworth());

    /// <summary>What the completions of a collection are worth.</summary>
    public int GetNetworthForCompletions(CollectionData collectionData, int completions) => collectionData.GetNetworthForCompletions(completions);

    /// <summary>What a collection is worth now: its completions and the items that it holds.</summary>
    public int GetCollectionCurrentSumNW(CollectionData collectionData, CollectionSaveData collectionSave) =>
        collectionData.GetNetworthForCompletions(collectionSave.timesCompleted)
        + collectionData.slotsData.Sum(slot => collectionSave.SlotItemHasPlaced(slot.slotNumber) ? slot.GetNetworth() : 0);

    /// <summary>What all collections of a player add to his net worth; one that nobody knows any more adds nothing.</summary>
    public long GetTotalNetworth(IEnumerable<CollectionSaveData> saves) =>
        saves.Sum(save => GetCollectionDataById(save.collectionId) is { } collection ? (long)GetCollectionCurrentSumNW(collection, save) : 0);

    public int GetTotalCollectionsByType(CollectionType type) =>
        type == CollectionType.NONE ? collections.Length : collections.Count(collection => collection.collectionType == type);

    public int GetMaxCompletionAmount() => collections.Sum(static collection => collection.GetMaxCompletionAmount());

    public CostData? GetScoutCostData() => collectorScouts;

    public TimeSpan GetScoutDuration() => TimeSpan.FromMinutes(collectorScouts?.minutesScoutTime ?? 0);
}

public class CollectorScoutData : CostData
{
    public float minutesScoutTime;
}

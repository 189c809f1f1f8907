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

    /// <summary>What the completions of a collection are worth.</summary>
    public int GetNetworthForCompletions(CollectionData collectionData, int completions) =>
        completions < 1 ? 0 : collectionData.networthPerLevel.GetValueOrDefault((StatuesLevel)(completions - 1));

    /// <summary>What a collection is worth now: its completions and the items that it holds.</summary>
    public int GetCollectionCurrentSumNW(CollectionData collectionData, RuntimeData.CollectionSaveData collectionSave) =>
        GetNetworthForCompletions(collectionData, collectionSave.timesCompleted) + collectionSave.GetSumNWPlacedItems();

    public int GetTotalCollectionsByType(CollectionType type) =>
        type == CollectionType.NONE ? collections.Length : collections.Count(collection => collection.collectionType == type);
}

public class CollectorScoutData : CostData
{
    public float minutesScoutTime;
}

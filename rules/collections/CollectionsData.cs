namespace Vantor.SettingsData;

/// <summary>The settings of all collections.</summary>
public class CollectionsData : BaseData
{
    public CollectionData[] collections = [];
    public int rewardXpAddItem;
    public CostData? revealCollection;

    /// <summary>The price of hiring a scout who searches for the missing items of a collection, and the duration of the search.</summary>
    public CollectorScoutData? collectorScouts;

    public CollectionData? GetCollectionDataById(string collectionId) => Array.Find(collections, collection => collection.collectionId == collectionId);

    /// <summary>Returns the collections that have a slot for this item.</summary>
    public CollectionData[] GetCollectionsDataByItemId(string itemId) =>
        Array.FindAll(collections, collection => Array.Exists(collection.slotsData, slot => slot.itemConfigId == itemId));

    public CollectionData[] GetCollectionsDataByTypeAndRarity(CollectionType collectionType, Rarity rarity) =>
        Array.FindAll(collections, collection => collection.collectionType == collectionType && collection.rarity == rarity);

    public List<string> GetAllCollectionItems() => [.. collections.SelectMany(static collection => collection.GetItems())];

    /// <summary>Checks whether any collection has a slot for this item. The collections in <paramref name="ignoreSavedCollections" /> are left out.</summary>
    public bool CheckAnyCollectionNeedItemByItemConfigId(string itemConfigId, List<CollectionSaveData>? ignoreSavedCollections = null)
    {
        foreach (var collection in collections)
        {
            var isIgnored = CheckIgnoreSavedCollection(collection.collectionId, ignoreSavedCollections);
            if (!isIgnored && collection.CheckCollectionNeedItemByItemConfigId(itemConfigId))
                return true;
        }

        return false;
    }

    public static bool CheckIgnoreSavedCollection(string collectionId, List<CollectionSaveData>? ignoreSavedCollections) =>
        ignoreSavedCollections?.Exists(save => save.collectionId == collectionId) ?? false;

    public int GetMaxPossibleNetworthForAll() => collections.Sum(static collection => collection.GetMaxPossibleNetworth());

    /// <summary>Returns the net worth that a collection gives after this many completions.</summary>
    public int GetNetworthForCompletions(CollectionData collectionData, int completions) => collectionData.GetNetworthForCompletions(completions);

    /// <summary>Returns the net worth that a collection currently gives to the player, for its completions and for the items in its slots.</summary>
    public int GetCollectionCurrentSumNW(CollectionData collectionData, CollectionSaveData collectionSave)
    {
        var filledSlots = collectionData.slotsData.Where(slot => collectionSave.IsSlotFilled(slot.slotNumber));
        return collectionData.GetNetworthForCompletions(collectionSave.timesCompleted) + filledSlots.Sum(static slot => slot.GetNetworth());
    }

    /// <summary>Returns the total net worth of a player's collections. Collections that don't exist any more count as 0.</summary>
    public long GetTotalNetworth(IEnumerable<CollectionSaveData> saves)
    {
        long total = 0;
        foreach (var save in saves)
            if (GetCollectionDataById(save.collectionId) is { } collection)
                total += GetCollectionCurrentSumNW(collection, save);
        return total;
    }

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

namespace Vantor;

/// <summary>The data of one cell in the grid of collections.</summary>
/// <param name="callbackCompleteCollection">Called to show the completed collection to the player.</param>
/// <param name="order">The number that is shown on the cell.</param>
public class CollectionItemData(CollectionData collectionData, CollectionSaveData? collectionSaveData,
    Action<CollectionData, CollectionSaveData>? callbackCompleteCollection, int order)
{
    const int RarityWeight = 1000;

    public readonly CollectionData collectionData = collectionData;
    public readonly Action<CollectionData, CollectionSaveData>? callbackCompleteCollection = callbackCompleteCollection;
    public readonly int order = order;

    /// <summary>The player's progress in this collection. Null if the player hasn't started it.</summary>
    public CollectionSaveData? collectionSaveData = collectionSaveData;

    /// <summary>Returns the number by which collections are sorted, from the lowest to the highest. Rarer collections have lower numbers.</summary>
    public int GetSortScore() => collectionData.collectionOrder - RarityWeight * (int)collectionData.rarity;

    /// <summary>Returns whether the slot contains its item. True for all slots of a collection that can't be completed again.</summary>
    public bool SlotItemHasPlaced(int slotNumber)
    {
        if (collectionSaveData is null)
            return false;

        return collectionSaveData.HasCompletedMaxTimes() || collectionSaveData.SlotItemHasPlaced(slotNumber);
    }
}

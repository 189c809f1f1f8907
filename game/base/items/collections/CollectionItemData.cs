namespace Vantor;

/// <summary>The data of one cell in the grid of collections.</summary>
/// <param name="callbackCompleteCollection">Called to present the completed collection.</param>
/// <param name="order">The number that is shown on the cell.</param>
public class CollectionItemData(CollectionData collectionData, CollectionSaveData? collectionSaveData,
    Action<CollectionData, CollectionSaveData>? callbackCompleteCollection, int order)
{
    const int RarityWeight = 1000;

    public readonly CollectionData collectionData = collectionData;
    public readonly Action<CollectionData, CollectionSaveData>? callbackCompleteCollection = callbackCompleteCollection;
    public readonly int order = order;

    /// <summary>The player's progress. Null if the player hasn't started the collection.</summary>
    public CollectionSaveData? collectionSaveData = collectionSaveData;

    /// <summary>Returns the sort key. Lower keys come first: collections of higher rarity, then those with lower numbers.</summary>
    public int GetSortScore() => collectionData.collectionOrder - RarityWeight * (int)collectionData.rarity;

    public bool SlotItemHasPlaced(int slotNumber) => collectionSaveData is { } save && (save.HasCompletedMaxTimes() || save.SlotItemHasPlaced(slotNumber));
}

namespace Vantor;

/// <summary>What a cell of the collections' grid shows.</summary>
/// <param name="callbackCompleteCollection">Presents the completed collection.</param>
/// <param name="order">The number on the cell.</param>
public class CollectionItemData(CollectionData collectionData, CollectionSaveData? collectionSaveData, Action<CollectionData, CollectionSaveData>? callbackCompleteCollection, int order)
{
    const int RarityWeight = 1000;

    public readonly CollectionData collectionData = collectionData;
    public readonly Action<CollectionData, CollectionSaveData>? callbackCompleteCollection = callbackCompleteCollection;
    public readonly int order = order;

    /// <summary>None for a collection that the player hasn't begun.</summary>
    public CollectionSaveData? collectionSaveData = collectionSaveData;

    /// <summary>The finest come first, and then the lowest numbers.</summary>
    public int GetSortScore() => collectionData.collectionOrder - RarityWeight * (int)collectionData.rarity;

    public bool SlotItemHasPlaced(int slotNumber) => collectionSaveData is { } save && (save.HasCompletedMaxTimes() || save.SlotItemHasPlaced(slotNumber));
}

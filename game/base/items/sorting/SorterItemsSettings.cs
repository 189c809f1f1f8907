namespace Vantor;

/// <summary>What one list of the game accepts and how it sorts, as its layout says.</summary>
public class SorterItemsSettings
{
    /// <summary>Leaves out what can only go to its big-five collection.</summary>
    public bool collectionBigFiveItems;
    public bool validForLeague;
    public bool hasCollectionItems;
    public bool hasDiscoverdItems;
    public ItemStateFlag possibleItemStates;
    public ItemRarityFlag possibleItemRarities;
    public ItemTypeFlag possibleItemTypes;
    public FrameTypeFlag possibleFrameTypes;
    public List<string> possibleCategories = [];
    public CollectionTypeFlag possibleCollectionTypes;
    public AppraisalStatusFlag possibleAppraisalStatuses;
    public Dictionary<ItemSorter, SorterSettings> sorterDictionary = [];

    public void EditFrameType(FrameTypeFlag frameTypes) => possibleFrameTypes = frameTypes;
}

/// <param name="order">Its place in the chain.</param>
public readonly record struct SorterSettings(bool descending, int order);

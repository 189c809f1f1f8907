namespace Vantor;

/// <summary>The filters and the sort order of one item list. The code that builds the list sets them.</summary>
public class SorterItemsSettings
{
    /// <summary>True if the list rejects items that a Big 5 collection still needs.</summary>
    public bool collectionBigFiveItems;

    /// <summary>True if the list only accepts items that can take part in this week's contest of the league.</summary>
    public bool validForLeague;

    /// <summary>True if the list only accepts items that belong to a collection.</summary>
    public bool hasCollectionItems;

    /// <summary>True if the list only accepts items of a kind that the player has discovered.</summary>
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

/// <param name="order">The place of this sort criterion. The criterion with the lowest number is applied first.</param>
public readonly record struct SorterSettings(bool descending, int order);

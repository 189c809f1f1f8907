namespace Vantor;

/// <summary>Which finds the player can give away in a trade.</summary>
static class TradedItems
{
    /// <summary>What no great collection waits for; what belongs to none comes first.</summary>
    public static readonly SorterItemsSettings ForTrade = new()
    {
        collectionBigFiveItems = true,
        sorterDictionary = { [ItemSorter.COLLECTION] = new(false, 0), [ItemSorter.PRICE] = new(true, 1) },
    };

    /// <summary>Of these, what is whole and clean.</summary>
    public static readonly SorterItemsSettings ForSwap = new()
    {
        collectionBigFiveItems = true,
        possibleItemStates = ItemStateFlag.NORMAL,
        sorterDictionary = ForTrade.sorterDictionary,
    };

    /// <summary>The same finds with the last haul first, for a shop that sells what has just come home.</summary>
    public static readonly SorterItemsSettings ForSale = new()
    {
        collectionBigFiveItems = true,
        sorterDictionary = { [ItemSorter.ACQUISITION_DATE] = new(true, 0), [ItemSorter.COLLECTION] = new(false, 1), [ItemSorter.PRICE] = new(true, 2) },
    };
}

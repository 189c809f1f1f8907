namespace Vantor;

/// <summary>List settings for the items that the player can give away in a trade.</summary>
static class TradeSorterSettings
{
    /// <summary>All items except those that a Big 5 collection still needs. Items without a collection come first.</summary>
    public static readonly SorterItemsSettings ForTrade = new()
    {
        collectionBigFiveItems = true,
        sorterDictionary = { [ItemSorter.COLLECTION] = new(false, 0), [ItemSorter.PRICE] = new(true, 1) },
    };

    /// <summary>Like <see cref="ForTrade"/>, but only items that are clean and undamaged.</summary>
    public static readonly SorterItemsSettings ForSwap = new()
    {
        collectionBigFiveItems = true,
        possibleItemStates = ItemStateFlag.NORMAL,
        sorterDictionary = ForTrade.sorterDictionary,
    };

    /// <summary>Like <see cref="ForTrade"/>, but the newest items come first.</summary>
    public static readonly SorterItemsSettings ForSale = new()
    {
        collectionBigFiveItems = true,
        sorterDictionary = { [ItemSorter.ACQUISITION_DATE] = new(true, 0), [ItemSorter.COLLECTION] = new(false, 1), [ItemSorter.PRICE] = new(true, 2) },
    };
}

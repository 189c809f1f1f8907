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
}

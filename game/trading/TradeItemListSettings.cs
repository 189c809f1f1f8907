namespace Vantor;

/// <summary>Filters and sort orders for the lists from which the player chooses items to sell or to exchange.</summary>
static class TradeItemListSettings
{
    /// <summary>For the flea market: all items except those that a Big 5 collection still needs. Items without a collection come first.</summary>
    public static readonly SorterItemsSettings FleaMarketListSettings = new()
    {
        collectionBigFiveItems = true,
        sorterDictionary = { [ItemSorter.COLLECTION] = new(descending: false, order: 0), [ItemSorter.PRICE] = new(descending: true, order: 1) },
    };

    /// <summary>For exchanges with the scout: like <see cref="FleaMarketListSettings"/>, but only items that are clean and undamaged.</summary>
    public static readonly SorterItemsSettings ScoutExchangeListSettings = new()
    {
        collectionBigFiveItems = true,
        possibleItemStates = ItemStateFlag.NORMAL,
        sorterDictionary = FleaMarketListSettings.sorterDictionary,
    };

    /// <summary>For the pawnshop: like <see cref="FleaMarketListSettings"/>, but the newest items come first.</summary>
    public static readonly SorterItemsSettings PawnshopListSettings = new()
    {
        collectionBigFiveItems = true,
        sorterDictionary =
        {
            [ItemSorter.ACQUISITION_DATE] = new(descending: true, order: 0),
            [ItemSorter.COLLECTION] = new(descending: false, order: 1),
            [ItemSorter.PRICE] = new(descending: true, order: 2),
        },
    };
}

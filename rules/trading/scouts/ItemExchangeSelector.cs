namespace Vantor;

/// <summary>Determines which items a player can get by exchanging an item. A scout brings the new one.</summary>
public static class ItemExchangeSelector
{
    /// <summary>The item that the player receives costs at least this fraction of the price of the item that the player gives away.</summary>
    const double MinValueShare = 0.6;

    const int BetterItemCount = 3;

    /// <summary>Returns all kinds of items that a player can get in an exchange. The kind that the player gives isn't among them.</summary>
    public static IEnumerable<ItemData> GetReceivableItems(DatabaseItemsScriptable itemDatabase, string givenItemId) =>
        itemDatabase.items.Select(static kind => kind.Data)
            .Where(kind => kind is { itemType: ItemType.NORMAL, excludeFromCatalog: false, isRelicItem: false } && kind.IsTradable() && kind.id != givenItemId);

    /// <summary>Returns up to three items that are better than the one offered in an exchange.
    /// They cost more than the offered item, but not more than the item that the player gives.</summary>
    public static ItemData[] FindItemsPricedAboveCurrentOffer(DatabaseItemsScriptable itemDatabase,
        string givenItemId, int givenItemPrice, string offeredItemId) =>
        GetReceivableItems(itemDatabase, givenItemId)
        .Where(kind => kind.price <= givenItemPrice && kind.price > itemDatabase.GetItemById(offeredItemId)?.Data.price)
        .OrderBy(static kind => kind.price).Take(BetterItemCount).ToArray();

    /// <summary>Returns the items that a player can get for an item with this price. They cost the same or somewhat less.
    /// If there are none, returns the item with the nearest price.</summary>
    public static ItemData[] GetItemsOfSimilarPrice(DatabaseItemsScriptable itemDatabase, string givenItemId, int givenItemPrice)
    {
        var kinds = GetReceivableItems(itemDatabase, givenItemId).ToArray();
        var fitting = Array.FindAll(kinds, kind => kind.price >= MinValueShare * givenItemPrice && kind.price <= givenItemPrice);
        return fitting.Length > 0 ? fitting : [kinds.MinBy(kind => Math.Abs(kind.price - givenItemPrice))!];
    }

    /// <summary>Returns the price of the most expensive item that the player can get in the exchange.</summary>
    public static int GetHighestReceivableItemPrice(DatabaseItemsScriptable itemDatabase, string givenItemId, int givenItemPrice) =>
        GetItemsOfSimilarPrice(itemDatabase, givenItemId, givenItemPrice).Max(static kind => kind.price);
}

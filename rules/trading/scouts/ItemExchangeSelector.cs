namespace Vantor;

/// <summary>Determines which items a player can get by exchanging an item. A scout brings the new one.</summary>
public static class ItemExchangeSelector
{
    /// <summary>The item that the player receives costs at least this fraction of the price of the item that the player gives away.</summary>
    const double MinValueShare = 0.6;

    const int BetterItemCount = 3;

    /// <summary>Returns all kinds of items that a player can get in an exchange. The kind that the player gives isn't among them.</summary>
    public static IEnumerable<ItemData> GetReceivableItems(DatabaseItemsScriptable itemDatabase, string givenItemId)
    {
        var otherKinds = itemDatabase.items.Select(static kind => kind.Data).Where(kind => kind.id != givenItemId);
        return otherKinds.Where(static kind =>
            kind is { itemType: ItemType.NORMAL, excludeFromCatalog: false, isRelicItem: false } && kind.IsTradable());
    }

    /// <summary>Returns up to three items that are better than the one offered in an exchange.
    /// They cost more than the offered item, but not more than the item that the player gives.</summary>
    public static ItemData[] FindItemsPricedAboveCurrentOffer(DatabaseItemsScriptable itemDatabase,
        string givenItemId, int givenItemPrice, string offeredItemId)
    {
        var offeredItemPrice = itemDatabase.GetItemById(offeredItemId)?.Data.price;
        var betterItems = GetReceivableItems(itemDatabase, givenItemId)
            .Where(kind => offeredItemPrice < kind.price && kind.price <= givenItemPrice);
        return [.. betterItems.OrderBy(static kind => kind.price).Take(BetterItemCount)];
    }

    /// <summary>Returns the items that a player can get for an item with this price. They cost the same or somewhat less.
    /// If there are none, returns the item with the nearest price.</summary>
    public static ItemData[] GetItemsOfSimilarPrice(DatabaseItemsScriptable itemDatabase, string givenItemId, int givenItemPrice)
    {
        var allItems = GetReceivableItems(itemDatabase, givenItemId).ToArray();
        var minPrice = MinValueShare * givenItemPrice;
        var similarItems = Array.FindAll(allItems, kind => minPrice <= kind.price && kind.price <= givenItemPrice);
        if (similarItems.Length > 0)
            return similarItems;

        var nearestItem = allItems.MinBy(kind => Math.Abs(kind.price - givenItemPrice))!;
        return [nearestItem];
    }

    /// <summary>Returns the price of the most expensive item that the player can get in the exchange.</summary>
    public static int GetHighestReceivableItemPrice(DatabaseItemsScriptable itemDatabase, string givenItemId, int givenItemPrice) =>
        GetItemsOfSimilarPrice(itemDatabase, givenItemId, givenItemPrice).Max(static kind => kind.price);
}

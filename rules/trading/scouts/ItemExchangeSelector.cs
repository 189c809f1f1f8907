namespace Vantor;

/// <summary>Determines which items a player can get in exchange for another one.</summary>
public static class ItemExchangeSelector
{
    /// <summary>The new item is worth at least this share of the old one.</summary>
    const double MinValueShare = 0.6;

    const int BetterItemCount = 3;

    /// <summary>Returns all items that can be given in an exchange, without the kind that the player has handed over.</summary>
    public static IEnumerable<ItemData> GetPossibleItems(DatabaseItemsScriptable items, string given) => items.items.Select(static kind => kind.Data)
        .Where(kind => kind is { itemType: ItemType.NORMAL, excludeFromCatalog: false, isRelicItem: false } && kind.IsTradable() && kind.id != given);

    /// <summary>Returns the items that a player can get by paying for another try. They are a little more valuable than the one that is shown, but never more
    /// valuable than the one that was handed over. Empty if there are none.</summary>
    public static ItemData[] FindBetterItems(DatabaseItemsScriptable items, string given, int price, string shown) => GetPossibleItems(items, given)
        .Where(kind => kind.price <= price && kind.price > items.GetItemById(shown)?.Data.price)
        .OrderBy(static kind => kind.price).Take(BetterItemCount).ToArray();

    /// <summary>Returns the items that a player can get for one with this price. They aren't more expensive. If
    /// there are none, the item with the nearest price is returned.</summary>
    public static ItemData[] GetMatchingItems(DatabaseItemsScriptable items, string given, int price)
    {
        var kinds = GetPossibleItems(items, given).ToArray();
        var fitting = Array.FindAll(kinds, kind => kind.price >= MinValueShare * price && kind.price <= price);
        return fitting.Length > 0 ? fitting : [kinds.MinBy(kind => Math.Abs(kind.price - price))!];
    }

    /// <summary>Returns the highest price that the new item can have.</summary>
    public static int GetHighestPrice(DatabaseItemsScriptable items, string given, int price) =>
        GetMatchingItems(items, given, price).Max(static kind => kind.price);
}

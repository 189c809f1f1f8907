namespace Vantor;

/// <summary>What may come back for a find that somebody takes along to swap it.</summary>
public static class Swaps
{
    /// <summary>Everything but the same again.</summary>
    public static IEnumerable<ItemData> GetKinds(DatabaseItemsScriptable items, string given) => items.items.Select(static kind => kind.Data)
        .Where(kind => kind is { itemType: ItemType.NORMAL, excludeFromCatalog: false, isRelicItem: false } && kind.IsTradable() && kind.id != given);

    /// <summary>The most that it can be worth: never more than what was given, unless everything is.</summary>
    public static int GetMostWorth(DatabaseItemsScriptable items, string given, int price)
    {
        var prices = GetKinds(items, given).Select(static kind => kind.price).ToArray();
        return prices.Where(one => one <= price).DefaultIfEmpty(prices.Min()).Max();
    }
}

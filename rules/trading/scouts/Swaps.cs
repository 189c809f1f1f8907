namespace Vantor;

/// <summary>What may come back for a find that somebody takes along to swap it.</summary>
public static class Swaps
{
    const int Step = 3;

    /// <summary>Everything but the same again.</summary>
    public static IEnumerable<ItemData> GetKinds(DatabaseItemsScriptable items, string given) => items.items.Select(static kind => kind.Data)
        .Where(kind => kind is { itemType: ItemType.NORMAL, excludeFromCatalog: false, isRelicItem: false } && kind.IsTradable() && kind.id != given);

    /// <summary>What may come instead of a find that has come back, for whoever pays for another look: the next few that are worth more. None once nothing better comes for what was given.</summary>
    public static ItemData[] FindBetter(DatabaseItemsScriptable items, string given, int price, string shown) => GetKinds(items, given)
        .Where(kind => kind.price <= price && kind.price > items.GetItemById(shown)?.Data.price).OrderBy(static kind => kind.price).Take(Step).ToArray();

    /// <summary>The most that it can be worth: never more than what was given, unless everything is.</summary>
    public static int GetMostWorth(DatabaseItemsScriptable items, string given, int price)
    {
        var prices = GetKinds(items, given).Select(static kind => kind.price).ToArray();
        return prices.Where(one => one <= price).DefaultIfEmpty(prices.Min()).Max();
    }
}

namespace Vantor;

/// <summary>What may come back for a find that somebody takes along to swap it.</summary>
public static class Swaps
{
    /// <summary>What comes back is worth at least this share of what was given.</summary>
    const double Least = 0.6;

    const int Step = 3;

    /// <summary>Everything but the same again.</summary>
    public static IEnumerable<ItemData> GetKinds(DatabaseItemsScriptable items, string given) => items.items.Select(static kind => kind.Data)
        .Where(kind => kind is { itemType: ItemType.NORMAL, excludeFromCatalog: false, isRelicItem: false } && kind.IsTradable() && kind.id != given);

    /// <summary>What may come instead of a find that has come back, for whoever pays for another look: the next few that are worth more. None once nothing better comes for what was given.</summary>
    public static ItemData[] FindBetter(DatabaseItemsScriptable items, string given, int price, string shown) => GetKinds(items, given)
        .Where(kind => kind.price <= price && kind.price > items.GetItemById(shown)?.Data.price).OrderBy(static kind => kind.price).Take(Step).ToArray();

    /// <summary>What may come for a find of this price: nothing dearer. Where nothing fits it is the nearest, which may be.</summary>
    public static ItemData[] GetFitting(DatabaseItemsScriptable items, string given, int price)
    {
        var kinds = GetKinds(items, given).ToArray();
        var fitting = Array.FindAll(kinds, kind => kind.price >= Least * price && kind.price <= price);
        return fitting.Length > 0 ? fitting : [kinds.MinBy(kind => Math.Abs(kind.price - price))!];
    }

    /// <summary>The most that it can be worth.</summary>
    public static int GetMostWorth(DatabaseItemsScriptable items, string given, int price) => GetFitting(items, given, price).Max(static kind => kind.price);
}

using System.Collections.Concurrent;

namespace Vantor.Server;

/// <summary>Finds the items in which made-up characters trade: those from the auctions along the road, in normal condition.</summary>
public sealed class TradedItemPicker(Settings settings)
{
    /// <summary>How many item types near the wanted price are considered, of which one is drawn.</summary>
    const int Choice = 3;

    readonly ConcurrentDictionary<int, ItemData[]> known = [];

    /// <summary>Returns the item types that are traded at this level, the cheapest first.</summary>
    public ItemData[] GetItemTypes(int level) => known.GetOrAdd(level, _ =>
    [
        .. settings.Get<DatabaseAuctionsScriptable>().auctions.Where(auction => auction.IsOnRoad && auction.GetLevel() <= level)
            .SelectMany(auction => auction.GetAvailableAuctionItems(level).Values).OfType<SettingsItemScriptable>().Distinct()
            .Select(static kind => kind.Data).Where(static kind => kind is { itemType: ItemType.NORMAL, isRelicItem: false } && kind.IsTradable())
            .OrderBy(static kind => kind.price)
    ]);

    /// <summary>Returns a random item type with about this price.</summary>
    /// <param name="excluded">The ids of item types that won't be returned.</param>
    public ItemData PickNearPrice(double worth, int level, Random random, params string[] excluded)
    {
        var nearest = GetItemTypes(level).Where(kind => !excluded.Contains(kind.id)).OrderBy(kind => Math.Abs(kind.price - worth)).Take(Choice).ToArray();
        return random.Pick(nearest);
    }

    /// <summary>Returns how many coins an average auction earns at this level.</summary>
    public double GetEarnings(int level) => AuctionProfitEstimator.GetProfit(settings.Get<DatabaseAuctionsScriptable>(), level);
}

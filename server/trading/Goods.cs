using System.Collections.Concurrent;

namespace Vantor.Server;

/// <summary>The finds that strangers have: those of the road's auctions, whole and clean.</summary>
public sealed class Goods(Settings settings)
{
    /// <summary>Between so many of about the right price chance decides.</summary>
    const int Choice = 3;

    readonly ConcurrentDictionary<int, ItemData[]> known = [];

    /// <summary>What somebody of this level deals with, the cheapest first.</summary>
    public ItemData[] Of(int level) => known.GetOrAdd(level, _ =>
    [
        .. settings.Get<DatabaseAuctionsScriptable>().auctions.Where(auction => auction.IsOnRoad && auction.GetLevel() <= level)
            .SelectMany(auction => auction.GetAvailableAuctionItems(level).Values).OfType<SettingsItemScriptable>().Distinct()
            .Select(static kind => kind.Data).Where(static kind => kind is { itemType: ItemType.NORMAL, isRelicItem: false } && kind.IsTradable())
            .OrderBy(static kind => kind.price)
    ]);

    /// <summary>One that is worth about so much.</summary>
    /// <param name="besides">What is there already.</param>
    public ItemData DrawNear(double worth, int level, Random chance, params string[] besides)
    {
        var nearest = Of(level).Where(kind => !besides.Contains(kind.id)).OrderBy(kind => Math.Abs(kind.price - worth)).Take(Choice).ToArray();
        return chance.Pick(nearest);
    }

    /// <summary>Coins that an average auction brings to this level.</summary>
    public double GetEarnings(int level) => AverageAuction.GetEarnings(settings.Get<DatabaseAuctionsScriptable>(), level);
}

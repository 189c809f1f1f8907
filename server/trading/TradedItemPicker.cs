using System.Collections.Concurrent;

namespace Vantor.Server;

/// <summary>Chooses the types of items that made-up characters buy or sell, or that the player finds in the dumpster. They come from the auctions along the
/// map's main trail. Vehicles, their parts and relics are never chosen.</summary>
public sealed class TradedItemPicker(Settings settings)
{
    /// <summary>The number of item types from which one is chosen at random. Their prices are the nearest to the wanted price.</summary>
    const int CandidateCount = 3;

    readonly ConcurrentDictionary<int, ItemData[]> itemTypesByLevel = [];

    /// <summary>Returns the item types that are traded with players of this level, the cheapest first.</summary>
    public ItemData[] GetTradableItems(int playerLevel) => itemTypesByLevel.GetOrAdd(playerLevel, FindTradableItems);

    /// <summary>Returns the tradable item types that players of this level can find in auctions, the cheapest first.</summary>
    ItemData[] FindTradableItems(int playerLevel)
    {
        var auctions = settings.Get<DatabaseAuctionsScriptable>().auctions.Where(auction => auction.IsOnMainTrail && auction.GetLevel() <= playerLevel);
        var foundItems = auctions.SelectMany(auction => auction.GetAvailableAuctionItems(playerLevel).Values)
            .OfType<SettingsItemScriptable>()
            .Distinct()
            .Select(static item => item.Data);
        var tradableItems = foundItems.Where(static item => item is { itemType: ItemType.NORMAL, isRelicItem: false } && item.IsTradable());
        return [.. tradableItems.OrderBy(static item => item.price)];
    }

    /// <summary>Returns a random item type whose price is near the given one.</summary>
    /// <param name="excludedItemIds">The ids of item types that must not be returned.</param>
    public ItemData PickItemNearPrice(double price, int playerLevel, Random random, params string[] excludedItemIds)
    {
        var candidates = GetTradableItems(playerLevel)
            .Where(item => !excludedItemIds.Contains(item.id))
            .OrderBy(item => Math.Abs(item.price - price))
            .Take(CandidateCount)
            .ToArray();
        return random.Pick(candidates);
    }

    /// <summary>Returns how many coins an average auction earns at this level.</summary>
    public double EstimatePlayerProfitPerAuction(int playerLevel) =>
        AuctionProfitEstimator.EstimateCoinProfitPerAuction(settings.Get<DatabaseAuctionsScriptable>(), playerLevel);
}

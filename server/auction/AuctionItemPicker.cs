namespace Vantor.Server;

/// <summary>Chooses the item types for one auction at random. Avoids types that it has already chosen, and those from the player's recent auctions. In Guess
/// the Price, also avoids equal prices.</summary>
/// <param name="recentItems">The item types from the player's earlier auctions. The latest are last.</param>
/// <param name="getWeightFactor">Returns the factor by which an item type is more likely than usual; null changes nothing.</param>
sealed class AuctionItemPicker(DatabaseAuctionPoolsScriptable pools, DatabaseItemsScriptable itemDatabase, SettingsAuctionData auction,
    IReadOnlyList<string> recentItems, Func<string, float>? getWeightFactor, Random random)
{
    /// <summary>The endings of the names of item pools, by rarity. The beginning of a name says where the pool is used.</summary>
    static readonly string[] rarities = ["_common", "_uncommon", "_rare", "_epic", "_legendary"];

    const string GeneralPools = "finds", CoastPools = "coast_", BonusPool = "bonus_find", PartsPool = "parts";

    readonly Dictionary<string, int> lastAuctionIndexes = recentItems.Index().ToDictionary(static one => one.Item, static one => one.Index);
    readonly HashSet<string> drawnItemTypes = [];
    readonly HashSet<int?> drawnPrices = [];

    bool AvoidsRepeatedItems(string poolConfigId) => poolConfigId.StartsWith(GeneralPools, StringComparison.Ordinal)
        || poolConfigId.StartsWith(CoastPools, StringComparison.Ordinal) || poolConfigId == BonusPool
        || poolConfigId == PartsPool && !auction.defaultPoolSpawn.Exists(static spawn => spawn.pools.Exists(static one => one.poolConfigId == PartsPool));

    /// <summary>Returns a random item type from an item pool. If the pool is used up, another pool replaces it. Returns null if nothing is left.</summary>
    public string? PickItemConfigId(string poolConfigId)
    {
        var items = pools.GetPoolById(poolConfigId)?.items ?? [];
        if (AvoidsRepeatedItems(poolConfigId))
        {
            items = items.FindAll(item => !drawnItemTypes.Contains(item.itemConfigId));
            if (items.Count == 0)
                return FindReplacementPool(poolConfigId) is { } replacement ? PickItemConfigId(replacement) : null;

            if (lastAuctionIndexes.Count > 0 && Array.Exists(rarities, rarity => poolConfigId.EndsWith(rarity, StringComparison.Ordinal)))
                items = GetLeastRecent(items);
        }

        if (auction.gameplayType == GameplayType.GUESS_THE_PRICE
            && items.FindAll(item => !drawnPrices.Contains(GetPrice(item.itemConfigId))) is { Count: > 0 } newPrices)
            items = newPrices;
        var itemConfigId = random.PickWeighted(items, item => item.probability * (getWeightFactor?.Invoke(item.itemConfigId) ?? 1)).itemConfigId;
        drawnItemTypes.Add(itemConfigId);
        drawnPrices.Add(GetPrice(itemConfigId));
        return itemConfigId;
    }

    int? GetPrice(string itemConfigId) => itemDatabase.GetItemById(itemConfigId)?.Data.price;

    /// <summary>Returns the half of the items that haven't appeared in the player's auctions for the longest time. If more than half have never appeared,
    /// returns all of these.</summary>
    List<SettingsItemProbabilityData> GetLeastRecent(List<SettingsItemProbabilityData> items)
    {
        int[] lastIndexes = [.. items.Select(item => lastAuctionIndexes.GetValueOrDefault(item.itemConfigId, -1)).Order()];
        var limit = lastIndexes[Math.Max(1, lastIndexes.Length / 2) - 1];
        return items.FindAll(item => lastAuctionIndexes.GetValueOrDefault(item.itemConfigId, -1) <= limit);
    }

    /// <summary>Returns the name of the item pool that replaces a used-up item pool; null if there is none. A coast pool is replaced by the general pool of the
    /// same rarity, and a general pool by the general pool of the next lower rarity.</summary>
    static string? FindReplacementPool(string poolConfigId) =>
        Array.FindIndex(rarities, rarity => poolConfigId.EndsWith(rarity, StringComparison.Ordinal)) switch
        {
            < 0 => null,
            var rarity when poolConfigId.StartsWith(CoastPools, StringComparison.Ordinal) => GeneralPools + rarities[rarity],
            0 => null,
            var rarity => GeneralPools + rarities[rarity - 1],
        };
}

/// <summary>The item types from the player's earlier auctions. The latest are last.</summary>
[PlayerRecord("LatelyFound")]
public sealed class RecentAuctionItemsRecord
{
    public List<string> kinds = [];

    public void AddItemsFromLot(AuctionUnitsData lot)
    {
        var newItems = lot.units.SelectMany(static unit => unit.items).Select(static item => item.itemConfigId).ToHashSet();
        kinds = [.. kinds.Where(itemConfigId => !newItems.Contains(itemConfigId)), .. newItems];
    }
}

namespace Vantor.Server;

/// <summary>Draws the item types for one auction. Avoids types that were drawn already or that the player had lately, and equal prices in Guess the
/// Price.</summary>
/// <param name="recentItems">The item types in the player's earlier auctions, the latest last.</param>
/// <param name="weightFactor">The factor by which an item type is more likely than usual; null changes nothing.</param>
sealed class LotItemPicker(DatabaseAuctionPoolsScriptable pools, DatabaseItemsScriptable finds, SettingsAuctionData auction,
    IReadOnlyList<string> recentItems, Func<string, float>? weightFactor, Random random)
{
    /// <summary>The endings of pool names, by rarity. The beginning of the name says where the pool is used.</summary>
    static readonly string[] rarities = ["_common", "_uncommon", "_rare", "_epic", "_legendary"];

    const string Everywhere = "finds", OfStop = "coast_", Bonus = "bonus_find", Parts = "parts";

    readonly Dictionary<string, int> lastHad = recentItems.Index().ToDictionary(static one => one.Item, static one => one.Index);
    readonly HashSet<string> drawn = [];
    readonly HashSet<int?> guessed = [];

    bool IsDrawnOnce(string pool) => pool.StartsWith(Everywhere, StringComparison.Ordinal) || pool.StartsWith(OfStop, StringComparison.Ordinal) || pool == Bonus
        || pool == Parts && !auction.defaultPoolSpawn.Exists(static spawn => spawn.pools.Exists(static one => one.poolConfigId == Parts));

    /// <summary>Returns a random item type from the pool, or from the pool that replaces it when it is used up. Returns null if nothing is left.</summary>
    public string? PickItemType(string pool)
    {
        var items = pools.GetPoolById(pool)?.items ?? [];
        if (IsDrawnOnce(pool))
        {
            items = items.FindAll(item => !drawn.Contains(item.itemConfigId));
            if (items.Count == 0)
                return GetReplacement(pool) is { } next ? PickItemType(next) : null;
            if (lastHad.Count > 0 && Array.Exists(rarities, rarity => pool.EndsWith(rarity, StringComparison.Ordinal)))
                items = GetLeastRecent(items);
        }
        if (auction.gameplayType == GameplayType.GUESS_THE_PRICE
            && items.FindAll(item => !guessed.Contains(GetPrice(item.itemConfigId))) is { Count: > 0 } others)
            items = others;
        var kind = random.PickWeighted(items, item => item.probability * (weightFactor?.Invoke(item.itemConfigId) ?? 1)).itemConfigId;
        drawn.Add(kind);
        guessed.Add(GetPrice(kind));
        return kind;
    }

    int? GetPrice(string kind) => finds.GetItemById(kind)?.Data.price;

    /// <summary>Returns the items that the player hasn't had for the longest time: half of them, or all that the player never had if these are more.</summary>
    List<SettingsItemProbabilityData> GetLeastRecent(List<SettingsItemProbabilityData> items)
    {
        int[] times = [.. items.Select(item => lastHad.GetValueOrDefault(item.itemConfigId, -1)).Order()];
        var last = times[Math.Max(1, times.Length / 2) - 1];
        return items.FindAll(item => lastHad.GetValueOrDefault(item.itemConfigId, -1) <= last);
    }

    /// <summary>Returns the pool that replaces a used-up one: for a place's own pool the general one of the same rarity, otherwise that of the rarity below.
    /// Null if there is none.</summary>
    static string? GetReplacement(string pool) => Array.FindIndex(rarities, rarity => pool.EndsWith(rarity, StringComparison.Ordinal)) switch
    {
        < 0 => null,
        var rarity when pool.StartsWith(OfStop, StringComparison.Ordinal) => Everywhere + rarities[rarity],
        0 => null,
        var rarity => Everywhere + rarities[rarity - 1],
    };
}

/// <summary>The item types in the player's earlier auctions, the latest last.</summary>
[PlayerRecord("LatelyFound")]
public sealed class RecentItemsRecord
{
    public List<string> kinds = [];

    public void Add(AuctionUnitsData lot)
    {
        var now = lot.units.SelectMany(static unit => unit.items).Select(static item => item.itemConfigId).ToHashSet();
        kinds = [.. kinds.Where(kind => !now.Contains(kind)), .. now];
    }
}

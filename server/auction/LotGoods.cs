namespace Vantor.Server;

/// <summary>The kinds that can still turn up in one auction. The common ones come once, and what its player had lately rests. In a quiz no price comes twice while there are others.</summary>
/// <param name="lately">What the player had in his lots before, the last one last.</param>
/// <param name="favour">How many times more often than usual a kind comes.</param>
sealed class LotGoods(DatabaseAuctionPoolsScriptable pools, DatabaseItemsScriptable finds, SettingsAuctionData auction, IReadOnlyList<string> lately, Func<string, float>? favour, Random chance)
{
    /// <summary>Pools that hold one rarity each; before them stands whose they are.</summary>
    static readonly string[] rarities = ["_common", "_uncommon", "_rare", "_epic", "_legendary"];

    const string Everywhere = "finds", OfStop = "coast_", Bonus = "bonus_find", Parts = "parts";

    readonly Dictionary<string, int> lastHad = lately.Index().ToDictionary(static one => one.Item, static one => one.Index);
    readonly HashSet<string> drawn = [];
    readonly HashSet<int?> guessed = [];

    bool ComeOnce(string pool) => pool.StartsWith(Everywhere, StringComparison.Ordinal) || pool.StartsWith(OfStop, StringComparison.Ordinal) || pool == Bonus
        || pool == Parts && !auction.defaultPoolSpawn.Exists(static spawn => spawn.pools.Exists(static one => one.poolConfigId == Parts));

    /// <summary>A kind out of a pool, or out of one that steps in for it; none when nothing is left.</summary>
    public string? Draw(string pool)
    {
        var items = pools.GetPoolById(pool)?.items ?? [];
        if (ComeOnce(pool))
        {
            items = items.FindAll(item => !drawn.Contains(item.itemConfigId));
            if (items.Count == 0)
                return GetNext(pool) is { } next ? Draw(next) : null;
            if (lastHad.Count > 0 && Array.Exists(rarities, rarity => pool.EndsWith(rarity, StringComparison.Ordinal)))
                items = LongestAway(items);
        }
        if (auction.gameplayType == GameplayType.GUESS_THE_PRICE && items.FindAll(item => !guessed.Contains(GetPrice(item.itemConfigId))) is { Count: > 0 } others)
            items = others;
        var kind = chance.PickWeighted(items, item => item.probability * (favour?.Invoke(item.itemConfigId) ?? 1)).itemConfigId;
        drawn.Add(kind);
        guessed.Add(GetPrice(kind));
        return kind;
    }

    int? GetPrice(string kind) => finds.GetItemById(kind)?.Data.price;

    /// <summary>The half that the player hasn't had for longest. What he never had is all away equally long.</summary>
    List<SettingsItemProbabilityData> LongestAway(List<SettingsItemProbabilityData> items)
    {
        int[] times = [.. items.Select(item => lastHad.GetValueOrDefault(item.itemConfigId, -1)).Order()];
        var last = times[Math.Max(1, times.Length / 2) - 1];
        return items.FindAll(item => lastHad.GetValueOrDefault(item.itemConfigId, -1) <= last);
    }

    /// <summary>For a stop's own goods those that are found everywhere, and for these the ones of the rarity below.</summary>
    static string? GetNext(string pool) => Array.FindIndex(rarities, rarity => pool.EndsWith(rarity, StringComparison.Ordinal)) switch
    {
        < 0 => null,
        var rarity when pool.StartsWith(OfStop, StringComparison.Ordinal) => Everywhere + rarities[rarity],
        0 => null,
        var rarity => Everywhere + rarities[rarity - 1],
    };
}

/// <summary>The kinds that a player had in his lots, the last one last.</summary>
[PlayerRecord("LatelyFound")]
public sealed class LatelyFound
{
    public List<string> kinds = [];

    public void Add(AuctionUnitsData lot)
    {
        var now = lot.units.SelectMany(static unit => unit.items).Select(static item => item.itemConfigId).ToHashSet();
        kinds = [.. kinds.Where(kind => !now.Contains(kind)), .. now];
    }
}

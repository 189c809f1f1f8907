namespace Vantor;

/// <summary>Something that may turn up, and how likely it is.</summary>
public sealed class ItemAuctionProbability<T>(T data, double probability)
{
    public T data = data;
    public double probability = probability;
}

/// <summary>How likely items are to turn up in an auction, and where they are likeliest.</summary>
public sealed class ItemProbabilityCalculator(DatabaseAuctionPoolsScriptable databaseAuctionPoolsScriptable)
{
    /// <summary>The chance that at least one of the items turns up.</summary>
    public double GetProbabilityForItemsInAuction(SettingsAuctionData auction, IEnumerable<string> itemConfigIds, int level) =>
        AnyOf(itemConfigIds.Select(id => GetProbabilityForItemInAuction(auction, id, level)));

    /// <summary>The chance that at least one of several things happens, none of which depends on another.</summary>
    static double AnyOf(IEnumerable<double> chances) => 1 - chances.Aggregate(1.0, static (none, chance) => none * (1 - chance));

    public double GetProbabilityForItemInAuction(SettingsAuctionData auction, string itemConfigId, int level)
    {
        var special = AnyOf(auction.unitOverride.Select(unit => GetProbabilityForItemInOverridenUnit(unit, itemConfigId)));
        var normal = GetProbabilityForItemInNormalUnit(auction.GetDefaultPool(level), auction.extraPoolSpawn, itemConfigId);
        return 1 - (1 - special) * Math.Pow(1 - normal, auction.unitAmount);
    }

    public double GetProbabilityForItemInOverridenUnit(SettingsUnitOverrideData unit, string itemConfigId) => Find(unit.items, itemConfigId)?.probability ?? 0;

    static SettingsItemProbabilityData? Find(List<SettingsItemProbabilityData> items, string itemConfigId) => items.Find(item => item.itemConfigId == itemConfigId);

    public double GetProbabilityForItemInNormalUnit(SettingsPoolSpawnData? defaultPool, IEnumerable<SettingsExtraPoolSpawnData> extraPools, string itemConfigId) =>
        AnyOf(extraPools.Select(pool => GetProbabilityForItemInPool(pool, itemConfigId)).Append(defaultPool is null ? 0 : GetChanceOfSpawn(defaultPool, itemConfigId)));

    public double GetProbabilityForItemInPool(SettingsExtraPoolSpawnData pool, string itemConfigId) => GetChanceOfSpawn(pool, itemConfigId) * pool.probability;

    double GetChanceOfSpawn(SettingsPoolSpawnData spawn, string itemConfigId)
    {
        var one = spawn.pools.Sum(pool => GetProbabilityForItemInSubPool(pool, itemConfigId));
        var draws = (spawn.minItems + spawn.maxItems) * 0.5;
        return 1 - Math.Pow(Math.Max(0, 1 - one), draws);
    }

    /// <summary>The chance that one draw gives the item from this pool; 0 for a pool that is missing or switched off.</summary>
    public double GetProbabilityForItemInSubPool(SettingsAuctionPoolData pool, string itemConfigId) =>
        databaseAuctionPoolsScriptable.GetPoolById(pool.poolConfigId) is { enabled: true } settings && Find(settings.items, itemConfigId) is { } item
            ? pool.probability * item.probability
            : 0;

    /// <summary>The first of the likeliest auctions; none when no item can turn up anywhere.</summary>
    public (SettingsAuctionData? Auction, double Probability) GetAuctionWithHighestProbabilityForItems(IEnumerable<SettingsAuctionData> auctions, IReadOnlyCollection<string> itemConfigIds, int level)
    {
        (SettingsAuctionData? Auction, double Probability) best = (null, 0);
        foreach (var auction in auctions)
            if (GetProbabilityForItemsInAuction(auction, itemConfigIds, level) is var chance && chance > best.Probability)
                best = (auction, chance);
        return best;
    }

    /// <summary>Every auction by how likely it has items of these rarities; the sum of their chances, which may exceed 1.</summary>
    public List<ItemAuctionProbability<SettingsAuctionData>> GetMostLikelyAuctionItemsRarity(int playerLevel, IEnumerable<SettingsAuctionData> auctions, ICollection<Rarity> rarities) =>
        LikeliestFirst(auctions.Select(auction => new ItemAuctionProbability<SettingsAuctionData>(auction,
            GetMostLikelyDataInAuction(playerLevel, auction, static item => item.Data.rarity, item => rarities.Contains(item.Data.rarity)).Sum(static group => group.probability))));

    /// <summary>The auctions in which items of a category can turn up.</summary>
    public List<ItemAuctionProbability<SettingsAuctionData>> GetMostLikelyAuctionItemsCategory(int playerLevel, IEnumerable<SettingsAuctionData> auctions, string category) =>
        LikeliestFirst(from auction in auctions
                       from found in GetMostLikelyDataInAuction(playerLevel, auction, static item => item.Data.category, item => item.Data.category == category)
                       select new ItemAuctionProbability<SettingsAuctionData>(auction, found.probability));

    public List<ItemAuctionProbability<CollectionData>> GetMostLikelyCollectionsInAuction(int playerLevel, SettingsAuctionData auction) =>
        GetMostLikelyDataInAuction(playerLevel, auction, static item => item.Data.GetCollection());

    public List<ItemAuctionProbability<string>> GetMostLikelyCategoriesInAuction(int playerLevel, SettingsAuctionData auction) =>
        GetMostLikelyDataInAuction(playerLevel, auction, static item => item.Data.category is { Length: > 0 } category ? category : null);

    /// <summary>What the items of an auction have in common, by how likely one of them turns up.</summary>
    /// <param name="read">What an item counts for; one without it is left out.</param>
    public List<ItemAuctionProbability<T>> GetMostLikelyDataInAuction<T>(
        int playerLevel, SettingsAuctionData auction, Func<SettingsItemScriptable, T?> read, Predicate<SettingsItemScriptable>? counts = null) =>
        LikeliestFirst(from item in auction.GetAvailableAuctionItems(playerLevel)
                       where item.Value is not null && counts?.Invoke(item.Value) != false
                       let key = read(item.Value)
                       where key is not null
                       group item.Key by key into ids
                       select new ItemAuctionProbability<T>(ids.Key, GetProbabilityForItemsInAuction(auction, ids, playerLevel)));

    static List<ItemAuctionProbability<T>> LikeliestFirst<T>(IEnumerable<ItemAuctionProbability<T>> all) => [.. all.OrderByDescending(static one => one.probability)];
}

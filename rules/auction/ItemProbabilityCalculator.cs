namespace Vantor;

/// <summary>An auction, collection or category, with a probability that <see cref="ItemProbabilityCalculator" /> has calculated for it.</summary>
public sealed class ItemAuctionProbability<T>(T data, double probability)
{
    public T data = data;
    public double probability = probability;
}

/// <summary>Calculates how likely items are to appear in an auction, and in which auction they are most likely.</summary>
public sealed class ItemProbabilityCalculator(DatabaseAuctionPoolsScriptable databaseAuctionPoolsScriptable)
{
    /// <summary>Returns the probability that an auction contains at least one of these items.</summary>
    public double GetProbabilityForItemsInAuction(SettingsAuctionData auction, IEnumerable<string> itemConfigIds, int level) =>
        GetProbabilityOfAny(itemConfigIds.Select(id => GetProbabilityForItemInAuction(auction, id, level)));

    /// <summary>Returns the probability that at least one of several independent events happens.</summary>
    static double GetProbabilityOfAny(IEnumerable<double> probabilities) => 1 - probabilities.Aggregate(1.0, static (none, next) => none * (1 - next));

    public double GetProbabilityForItemInAuction(SettingsAuctionData auction, string itemConfigId, int level)
    {
        var special = GetProbabilityOfAny(auction.unitOverride.Select(unit => GetProbabilityForItemInOverridenUnit(unit, itemConfigId)));
        var normal = GetProbabilityForItemInNormalUnit(auction.GetDefaultPool(level), auction.extraPoolSpawn, itemConfigId);
        return 1 - (1 - special) * Math.Pow(1 - normal, auction.unitAmount);
    }

    public double GetProbabilityForItemInOverridenUnit(SettingsUnitOverrideData unit, string itemConfigId) =>
        FindItem(unit.items, itemConfigId)?.probability ?? 0;

    static SettingsItemProbabilityData? FindItem(List<SettingsItemProbabilityData> items, string itemConfigId) =>
        items.Find(item => item.itemConfigId == itemConfigId);

    public double GetProbabilityForItemInNormalUnit(SettingsPoolSpawnData? defaultPool,
        IEnumerable<SettingsExtraPoolSpawnData> extraPools, string itemConfigId) =>
        GetProbabilityOfAny(extraPools.Select(pool => GetProbabilityForItemInPool(pool, itemConfigId))
            .Append(defaultPool is null ? 0 : GetProbabilityInSpawn(defaultPool, itemConfigId)));

    public double GetProbabilityForItemInPool(SettingsExtraPoolSpawnData pool, string itemConfigId) =>
        GetProbabilityInSpawn(pool, itemConfigId) * pool.probability;

    double GetProbabilityInSpawn(SettingsPoolSpawnData spawn, string itemConfigId)
    {
        var probabilityPerDraw = spawn.pools.Sum(pool => GetProbabilityForItemInSubPool(pool, itemConfigId));
        var draws = (spawn.minItems + spawn.maxItems) * 0.5;
        return 1 - Math.Pow(Math.Max(0, 1 - probabilityPerDraw), draws);
    }

    /// <summary>Returns the probability that a random draw chooses this pool and then this item. It is 0 if the pool is missing or disabled.</summary>
    public double GetProbabilityForItemInSubPool(SettingsAuctionPoolData pool, string itemConfigId) =>
        databaseAuctionPoolsScriptable.GetPoolById(pool.poolConfigId) is { enabled: true } settings && FindItem(settings.items, itemConfigId) is { } item
            ? pool.probability * item.probability
            : 0;

    /// <summary>Returns the auction in which these items are most likely, or null if they can't appear in any.</summary>
    public (SettingsAuctionData? Auction, double Probability) GetAuctionWithHighestProbabilityForItems(IEnumerable<SettingsAuctionData> auctions,
        IReadOnlyCollection<string> itemConfigIds, int level)
    {
        (SettingsAuctionData? Auction, double Probability) best = (null, 0);
        foreach (var auction in auctions)
            if (GetProbabilityForItemsInAuction(auction, itemConfigIds, level) is var chance && chance > best.Probability)
                best = (auction, chance);
        return best;
    }

    /// <summary>Returns the auctions, starting with the one that is most likely to contain items of these rarities.
    /// For each auction, the probabilities of the single rarities are added, so that the sum may exceed 1.</summary>
    public List<ItemAuctionProbability<SettingsAuctionData>> GetMostLikelyAuctionItemsRarity(int playerLevel,
        IEnumerable<SettingsAuctionData> auctions, ICollection<Rarity> rarities) =>
        SortByProbability(auctions.Select(auction => new ItemAuctionProbability<SettingsAuctionData>(auction,
            GetMostLikelyDataInAuction(playerLevel, auction, static item => item.Data.rarity, item => rarities.Contains(item.Data.rarity))
                .Sum(static group => group.probability))));

    /// <summary>Returns the auctions that can contain items of this category, starting with the most likely one.</summary>
    public List<ItemAuctionProbability<SettingsAuctionData>> GetMostLikelyAuctionItemsCategory(int playerLevel,
        IEnumerable<SettingsAuctionData> auctions, string category) =>
        SortByProbability(
            from auction in auctions
            from found in GetMostLikelyDataInAuction(playerLevel, auction, static item => item.Data.category, item => item.Data.category == category)
            select new ItemAuctionProbability<SettingsAuctionData>(auction, found.probability));

    public List<ItemAuctionProbability<CollectionData>> GetMostLikelyCollectionsInAuction(int playerLevel, SettingsAuctionData auction) =>
        GetMostLikelyDataInAuction(playerLevel, auction, static item => item.Data.GetCollection());

    public List<ItemAuctionProbability<string>> GetMostLikelyCategoriesInAuction(int playerLevel, SettingsAuctionData auction) =>
        GetMostLikelyDataInAuction(playerLevel, auction, static item => item.Data.category is { Length: > 0 } category ? category : null);

    /// <summary>Groups the items of an auction by one of their properties, and returns the groups, starting with the most likely one.</summary>
    /// <param name="getProperty">Returns the property by which items are grouped. Items for which it returns null are left out.</param>
    public List<ItemAuctionProbability<T>> GetMostLikelyDataInAuction<T>(
        int playerLevel, SettingsAuctionData auction, Func<SettingsItemScriptable, T?> getProperty, Predicate<SettingsItemScriptable>? filter = null) =>
        SortByProbability(
            from item in auction.GetAvailableAuctionItems(playerLevel)
            where item.Value is not null && filter?.Invoke(item.Value) != false
            let key = getProperty(item.Value)
            where key is not null
            group item.Key by key into ids
            select new ItemAuctionProbability<T>(ids.Key, GetProbabilityForItemsInAuction(auction, ids, playerLevel)));

    static List<ItemAuctionProbability<T>> SortByProbability<T>(IEnumerable<ItemAuctionProbability<T>> all) =>
        [.. all.OrderByDescending(static one => one.probability)];
}

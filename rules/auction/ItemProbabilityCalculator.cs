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

    /// <summary>Returns the probability that at least one storage unit of an auction contains this item.</summary>
    public double GetProbabilityForItemInAuction(SettingsAuctionData auction, string itemConfigId, int level)
    {
        // some storage units have their own item lists
        var specialUnitProbabilities = auction.unitOverride.Select(unit => GetProbabilityForItemInOverridenUnit(unit, itemConfigId));
        var noSpecialUnitProbability = 1 - GetProbabilityOfAny(specialUnitProbabilities);

        // all others draw their items from the same pools; unitAmount also counts the special units, so the result is a little too high
        var normalUnitProbability = GetProbabilityForItemInNormalUnit(auction.GetDefaultPool(level), auction.extraPoolSpawn, itemConfigId);
        var noNormalUnitProbability = Math.Pow(1 - normalUnitProbability, auction.unitAmount);
        return 1 - noSpecialUnitProbability * noNormalUnitProbability;
    }

    public double GetProbabilityForItemInOverridenUnit(SettingsUnitOverrideData unit, string itemConfigId) =>
        FindItem(unit.items, itemConfigId)?.probability ?? 0;

    static SettingsItemProbabilityData? FindItem(List<SettingsItemProbabilityData> items, string itemConfigId) =>
        items.Find(item => item.itemConfigId == itemConfigId);

    /// <summary>Returns the probability that a storage unit contains this item, if the unit has no item list of its own.</summary>
    public double GetProbabilityForItemInNormalUnit(SettingsPoolSpawnData? defaultPool,
        IEnumerable<SettingsExtraPoolSpawnData> extraPools, string itemConfigId)
    {
        var fromExtraPools = extraPools.Select(pool => GetProbabilityForItemInPool(pool, itemConfigId));
        var fromDefaultPool = defaultPool is null ? 0 : GetProbabilityInSpawn(defaultPool, itemConfigId);
        return GetProbabilityOfAny(fromExtraPools.Append(fromDefaultPool));
    }

    public double GetProbabilityForItemInPool(SettingsExtraPoolSpawnData pool, string itemConfigId) =>
        GetProbabilityInSpawn(pool, itemConfigId) * pool.probability;

    /// <summary>Returns the probability that the item is drawn at least once, if the average number of items is drawn.</summary>
    double GetProbabilityInSpawn(SettingsPoolSpawnData spawn, string itemConfigId)
    {
        var probabilityPerDraw = spawn.pools.Sum(pool => GetProbabilityForItemInSubPool(pool, itemConfigId));
        var otherItemProbability = Math.Max(0, 1 - probabilityPerDraw);
        var averageDraws = (spawn.minItems + spawn.maxItems) * 0.5;
        return 1 - Math.Pow(otherItemProbability, averageDraws);
    }

    /// <summary>Returns the probability that a random draw chooses this pool and then this item. It is 0 if the pool is missing or disabled.</summary>
    public double GetProbabilityForItemInSubPool(SettingsAuctionPoolData pool, string itemConfigId)
    {
        var itemPool = databaseAuctionPoolsScriptable.GetPoolById(pool.poolConfigId);
        if (itemPool is null || !itemPool.enabled)
            return 0;

        var item = FindItem(itemPool.items, itemConfigId);
        return item is null ? 0 : pool.probability * item.probability;
    }

    /// <summary>Returns the auction in which these items are most likely, or null if they can't appear in any.</summary>
    public (SettingsAuctionData? Auction, double Probability) GetAuctionWithHighestProbabilityForItems(IEnumerable<SettingsAuctionData> auctions,
        IReadOnlyCollection<string> itemConfigIds, int level)
    {
        (SettingsAuctionData? Auction, double Probability) best = (null, 0);
        foreach (var auction in auctions)
        {
            var probability = GetProbabilityForItemsInAuction(auction, itemConfigIds, level);
            if (probability > best.Probability)
                best = (auction, probability);
        }

        return best;
    }

    /// <summary>Returns the auctions, starting with the one that is most likely to contain items of these rarities.
    /// For each auction, the probabilities of the single rarities are added, so that the sum may exceed 1.</summary>
    public List<ItemAuctionProbability<SettingsAuctionData>> GetMostLikelyAuctionItemsRarity(int playerLevel,
        IEnumerable<SettingsAuctionData> auctions, ICollection<Rarity> rarities)
    {
        return SortByProbability(auctions.Select(AddUpProbabilities));

        ItemAuctionProbability<SettingsAuctionData> AddUpProbabilities(SettingsAuctionData auction)
        {
            var rarityProbabilities = GetMostLikelyDataInAuction(playerLevel, auction,
                getProperty: static item => item.Data.rarity, filter: item => rarities.Contains(item.Data.rarity));
            return new(auction, rarityProbabilities.Sum(static rarity => rarity.probability));
        }
    }

    /// <summary>Returns the auctions that can contain items of this category, starting with the most likely one.</summary>
    public List<ItemAuctionProbability<SettingsAuctionData>> GetMostLikelyAuctionItemsCategory(int playerLevel,
        IEnumerable<SettingsAuctionData> auctions, string category)
    {
        var results = new List<ItemAuctionProbability<SettingsAuctionData>>();
        foreach (var auction in auctions)
        {
            var items = auction.GetAvailableAuctionItems(playerLevel).Where(item => item.Value?.Data.category == category);
            List<string> itemIds = [.. items.Select(static item => item.Key)];
            if (itemIds.Count > 0)
                results.Add(new(auction, GetProbabilityForItemsInAuction(auction, itemIds, playerLevel)));
        }

        return SortByProbability(results);
    }

    public List<ItemAuctionProbability<CollectionData>> GetMostLikelyCollectionsInAuction(int playerLevel, SettingsAuctionData auction) =>
        GetMostLikelyDataInAuction(playerLevel, auction, static item => item.Data.GetCollection());

    public List<ItemAuctionProbability<string>> GetMostLikelyCategoriesInAuction(int playerLevel, SettingsAuctionData auction) =>
        GetMostLikelyDataInAuction(playerLevel, auction, static item => item.Data.category.Length > 0 ? item.Data.category : null);

    /// <summary>Groups the items of an auction by one of their properties, and returns the groups, starting with the most likely one.</summary>
    /// <param name="getProperty">Returns the property by which items are grouped. Items for which it returns null are left out.</param>
    public List<ItemAuctionProbability<T>> GetMostLikelyDataInAuction<T>(
        int playerLevel, SettingsAuctionData auction, Func<SettingsItemScriptable, T?> getProperty, Predicate<SettingsItemScriptable>? filter = null)
    {
        var itemIdsByProperty =
            from item in auction.GetAvailableAuctionItems(playerLevel)
            where item.Value is not null && (filter is null || filter(item.Value))
            let property = getProperty(item.Value)
            where property is not null
            group item.Key by property;
        return SortByProbability(itemIdsByProperty.Select(itemIds =>
            new ItemAuctionProbability<T>(itemIds.Key, GetProbabilityForItemsInAuction(auction, itemIds, playerLevel))));
    }

    static List<ItemAuctionProbability<T>> SortByProbability<T>(IEnumerable<ItemAuctionProbability<T>> results) =>
        [.. results.OrderByDescending(static result => result.probability)];
}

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

    const string GeneralPoolPrefix = "finds", CoastPoolPrefix = "coast_", BonusPool = "bonus_find", PartsPool = "parts";

    /// <summary>The position of each item type in the list of recent items. A higher one means that the player has seen the item type more recently.</summary>
    readonly Dictionary<string, int> recentPositions = recentItems.Index().ToDictionary(static entry => entry.Item, static entry => entry.Index);
    readonly HashSet<string> drawnItemTypes = [];
    readonly HashSet<int?> drawnPrices = [];

    /// <summary>Returns a random item type from an item pool. If the pool is used up, another pool replaces it. Returns null if nothing is left.</summary>
    public string? PickItemConfigId(string poolConfigId)
    {
        var items = pools.GetPoolById(poolConfigId)?.items ?? [];
        if (AvoidsRepeatedItems(poolConfigId))
        {
            items = items.FindAll(item => !drawnItemTypes.Contains(item.itemConfigId));
            if (items.Count == 0)
                return PickFromReplacementPool(poolConfigId);

            // most items of an auction come from pools that are named after a rarity. Only these items should differ from those of the last auctions
            var containsUsualItems = FindRarityIndex(poolConfigId) >= 0;
            if (containsUsualItems)
                items = LeaveOutRecentItems(items);
        }

        if (auction.gameplayType == GameplayType.GUESS_THE_PRICE)
            items = PreferNewPrices(items);

        var itemConfigId = random.PickWeighted(items, GetWeight).itemConfigId;
        drawnItemTypes.Add(itemConfigId);
        drawnPrices.Add(GetPrice(itemConfigId));
        return itemConfigId;
    }

    string? PickFromReplacementPool(string usedUpPool)
    {
        var replacementPool = FindReplacementPool(usedUpPool);
        return replacementPool is null ? null : PickItemConfigId(replacementPool);
    }

    float GetWeight(SettingsItemProbabilityData item) => item.probability * (getWeightFactor?.Invoke(item.itemConfigId) ?? 1);

    int? GetPrice(string itemConfigId) => itemDatabase.GetItemById(itemConfigId)?.Data.price;

    /// <summary>Returns whether the auction should contain each item type of this pool only once.</summary>
    bool AvoidsRepeatedItems(string poolConfigId)
    {
        if (poolConfigId == PartsPool)
        {
            // an auction whose usual items are vehicle parts can contain the same part several times
            var isPartsAuction = auction.defaultPoolSpawn.Exists(static spawn => spawn.pools.Exists(static pool => pool.poolConfigId == PartsPool));
            return !isPartsAuction;
        }

        return poolConfigId == BonusPool
            || poolConfigId.StartsWith(GeneralPoolPrefix, StringComparison.Ordinal)
            || poolConfigId.StartsWith(CoastPoolPrefix, StringComparison.Ordinal);
    }

    /// <summary>Leaves out items with the same price as an item that was already chosen. If no others are left, returns all items.</summary>
    List<SettingsItemProbabilityData> PreferNewPrices(List<SettingsItemProbabilityData> items)
    {
        var itemsWithNewPrice = items.FindAll(item => !drawnPrices.Contains(GetPrice(item.itemConfigId)));
        return itemsWithNewPrice.Count > 0 ? itemsWithNewPrice : items;
    }

    /// <summary>Returns the half of the items that haven't appeared in the player's auctions for the longest time. If more than half have never appeared,
    /// returns all of these.</summary>
    List<SettingsItemProbabilityData> LeaveOutRecentItems(List<SettingsItemProbabilityData> items)
    {
        if (recentPositions.Count == 0)
            return items;

        int[] positions = [.. items.Select(GetRecentPosition).Order()];
        var halfCount = Math.Max(1, positions.Length / 2);
        var highestAllowedPosition = positions[halfCount - 1];
        return items.FindAll(item => GetRecentPosition(item) <= highestAllowedPosition);
    }

    /// <summary>Returns the item's position in the list of recent items; -1 if it has never appeared.</summary>
    int GetRecentPosition(SettingsItemProbabilityData item) => recentPositions.GetValueOrDefault(item.itemConfigId, -1);

    /// <summary>Returns the index in <see cref="rarities"/> of the ending that this pool's name has; -1 if it has none of them.</summary>
    static int FindRarityIndex(string poolConfigId) => Array.FindIndex(rarities, rarity => poolConfigId.EndsWith(rarity, StringComparison.Ordinal));

    /// <summary>Returns the name of the item pool that replaces a used-up item pool; null if there is none. A coast pool is replaced by the general pool of the
    /// same rarity, and a general pool by the general pool of the next lower rarity.</summary>
    static string? FindReplacementPool(string poolConfigId)
    {
        var rarityIndex = FindRarityIndex(poolConfigId);
        if (rarityIndex < 0)
            return null;

        var isCoastPool = poolConfigId.StartsWith(CoastPoolPrefix, StringComparison.Ordinal);
        if (isCoastPool)
            return GeneralPoolPrefix + rarities[rarityIndex];

        return rarityIndex == 0 ? null : GeneralPoolPrefix + rarities[rarityIndex - 1];
    }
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

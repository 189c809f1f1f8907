namespace Vantor.Server;

/// <summary>Checks whether the auctions that the player can enter contain enough suitable items for a goal. Used before a goal is given to the
/// player.</summary>
static class GoalFeasibilityExtensions
{
    /// <summary>A goal asks for certain items only if an auction contains at least this many of them on average.
    /// With the normal number, players win about one such item in each auction; with the reduced number, about one in every two auctions.</summary>
    public const double MinSuitableItemsPerAuction = 2, ReducedMinSuitableItemsPerAuction = 1.6;

    extension(Goal goal)
    {
        public IEnumerable<GameplayPinData> AccessibleStorageAuctionPins =>
            goal.Settings.Get<SettingsMapGameplayPinsScriptable>().Data.GetPinsByType(MapPinType.STORAGE)
                .Where(pin => goal.Player.CanEnterDefaultAuction(pin, goal.Settings, goal.Now));

        /// <summary>Returns whether one of the storage auctions that the player can enter contains, on average, at least this many suitable items.</summary>
        public bool CanFindItems(Func<RuntimeItemData, bool> isSuitable, double minAverageItemsPerAuction)
        {
            var pools = goal.Settings.Get<DatabaseAuctionPoolsScriptable>();
            return goal.HasSuitableAuction((auction, spawn) =>
                GetAverageItemCount(auction, spawn) * GetSuitableFraction(spawn, isSuitable, pools) >= minAverageItemsPerAuction);
        }

        /// <summary>Returns whether one of the storage auctions that the player can enter contains, on average, at least this many items in the given
        /// state.</summary>
        public bool CanFindItems(ItemState state, double minAverageItemsPerAuction) => goal.HasSuitableAuction((auction, spawn) =>
            GetAverageItemCount(auction, spawn) * auction.itemState.GetStateProbability(state) >= minAverageItemsPerAuction);

        /// <summary>Returns whether the player can enter any storage auction that meets a condition.</summary>
        /// <param name="isSuitable">Checks an auction, together with its item pools for the player's level.</param>
        bool HasSuitableAuction(Func<SettingsAuctionData, SettingsPoolSpawnData, bool> isSuitable)
        {
            foreach (var pin in goal.AccessibleStorageAuctionPins)
            {
                var auction = goal.Settings.FindDefaultAuction(pin);
                var spawn = auction?.GetDefaultPool(goal.Player.Status.level);
                if (auction is not null && spawn is not null && isSuitable(auction, spawn))
                    return true;
            }

            return false;
        }
    }

    static double GetAverageItemCount(SettingsAuctionData auction, SettingsPoolSpawnData spawn) => auction.unitAmount * (spawn.minItems + spawn.maxItems) / 2.0;

    /// <summary>Returns which fraction of the items from these item pools is suitable, on average.</summary>
    static double GetSuitableFraction(SettingsPoolSpawnData spawn, Func<RuntimeItemData, bool> isSuitable, DatabaseAuctionPoolsScriptable pools)
    {
        var suitableProbability = spawn.pools.Sum(pool => GetSuitableProbability(pool, isSuitable, pools));
        return suitableProbability / spawn.pools.Sum(static pool => pool.probability);
    }

    /// <summary>Returns the probability that an item comes from this pool and is suitable.</summary>
    static float GetSuitableProbability(SettingsAuctionPoolData pool, Func<RuntimeItemData, bool> isSuitable, DatabaseAuctionPoolsScriptable pools)
    {
        var itemPool = pools.GetPoolById(pool.poolConfigId);
        if (itemPool is not { enabled: true })
            return 0;

        var suitableItems = itemPool.items.Where(item => isSuitable(new() { itemConfigId = item.itemConfigId }));
        var suitableWeight = suitableItems.Sum(static item => item.probability);
        var totalWeight = itemPool.items.Sum(static item => item.probability);
        return pool.probability * suitableWeight / totalWeight;
    }
}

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
        public bool CanFindItems(Func<RuntimeItemData, bool> isSuitable, double minAverageItemsPerAuction) => goal.HasSuitableAuction((auction, spawn) =>
            GetAverageItemCount(auction, spawn) * GetMatchingFraction(spawn, isSuitable,
                goal.Settings.Get<DatabaseAuctionPoolsScriptable>()) >= minAverageItemsPerAuction);

        public bool CanFindItems(ItemState state, double minAverageItemsPerAuction) =>
            goal.HasSuitableAuction((auction, spawn) =>
                GetAverageItemCount(auction, spawn) * auction.itemState.GetStateProbability(state) >= minAverageItemsPerAuction);

        bool HasSuitableAuction(Func<SettingsAuctionData, SettingsPoolSpawnData, bool> isSuitable) =>
            goal.AccessibleStorageAuctionPins.Select(pin => goal.Settings.FindDefaultAuction(pin)).OfType<SettingsAuctionData>()
                .Any(auction => auction.GetDefaultPool(goal.Player.Status.level) is { } spawn && isSuitable(auction, spawn));
    }

    static double GetAverageItemCount(SettingsAuctionData auction, SettingsPoolSpawnData spawn) => auction.unitAmount * (spawn.minItems + spawn.maxItems) / 2.0;

    static double GetMatchingFraction(SettingsPoolSpawnData spawn, Func<RuntimeItemData, bool> isSuitable, DatabaseAuctionPoolsScriptable pools) =>
        spawn.pools.Sum(pool => pools.GetPoolById(pool.poolConfigId) is { enabled: true } itemPool
            ? pool.probability * itemPool.items.Where(item => isSuitable(new() { itemConfigId = item.itemConfigId })).Sum(static item => item.probability)
                / itemPool.items.Sum(static item => item.probability)
            : 0) / spawn.pools.Sum(static pool => pool.probability);
}

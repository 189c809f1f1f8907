namespace Vantor.Server;

/// <summary>Checks whether the storage auctions that are open to the player hold enough items of a certain kind, before a goal asks for them.</summary>
static class GoalAuctionExtensions
{
    /// <summary>How many suitable items an auction must hold on average, so that the player wins one in each auction or in every second one. Players win about
    /// half of the items, and some item types come in groups.</summary>
    public const double OnePerAuction = 2, OnePerTwoAuctions = 1.6;

    extension(Goal goal)
    {
        public IEnumerable<GameplayPinData> OpenStorages => goal.Settings.Get<SettingsMapGameplayPinsScriptable>().Data.GetPinsByType(MapPinType.STORAGE)
            .Where(pin => goal.Player.CanEnterPin(pin, goal.Settings, goal.Now));

        /// <summary>Returns whether one of the open storages holds, on average, at least this many suitable items per auction.</summary>
        public bool IsFrequent(Func<RuntimeItemData, bool> matches, double minimumPerAuction) => goal.HasLots((auction, spawn) =>
            CountFinds(auction, spawn) * ShareOf(spawn, matches, goal.Settings.Get<DatabaseAuctionPoolsScriptable>()) >= minimumPerAuction);

        public bool IsFrequent(ItemState state, double minimumPerAuction) =>
            goal.HasLots((auction, spawn) => CountFinds(auction, spawn) * auction.itemState.GetStateProbability(state) >= minimumPerAuction);

        bool HasLots(Func<SettingsAuctionData, SettingsPoolSpawnData, bool> areSuch) =>
            goal.OpenStorages.Select(pin => goal.Settings.FindFirstAuction(pin)).OfType<SettingsAuctionData>()
                .Any(auction => auction.GetDefaultPool(goal.Player.Status.level) is { } spawn && areSuch(auction, spawn));
    }

    static double CountFinds(SettingsAuctionData auction, SettingsPoolSpawnData spawn) => auction.unitAmount * (spawn.minItems + spawn.maxItems) / 2.0;

    static double ShareOf(SettingsPoolSpawnData spawn, Func<RuntimeItemData, bool> matches, DatabaseAuctionPoolsScriptable pools) =>
        spawn.pools.Sum(pool => pools.GetPoolById(pool.poolConfigId) is { enabled: true } finds
            ? pool.probability * finds.items.Where(item => matches(new() { itemConfigId = item.itemConfigId })).Sum(static item => item.probability)
                / finds.items.Sum(static item => item.probability)
            : 0) / spawn.pools.Sum(static pool => pool.probability);
}

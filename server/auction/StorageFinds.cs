namespace Vantor.Server;

/// <summary>What the storages hold that a player can enter by now, for goals that are about finds.</summary>
static class StorageFinds
{
    /// <summary>In each auction, or in each other one, a player finds one: so many lie in a lot on average. He wins half of them, and some kinds come in bunches.</summary>
    public const double Each = 2, EachOther = 1.6;

    extension(Goal goal)
    {
        public IEnumerable<GameplayPinData> OpenStorages => goal.Settings.Get<SettingsMapGameplayPinsScriptable>().Data.GetPinsByType(MapPinType.STORAGE)
            .Where(pin => goal.Player.IsOpen(pin, goal.Settings, goal.Now));

        /// <summary>Whether such finds are frequent enough in the lots of one of them.</summary>
        public bool IsOften(Func<RuntimeItemData, bool> isMeant, double inLot) => goal.HasLots((auction, spawn) =>
            CountFinds(auction, spawn) * ShareOf(spawn, isMeant, goal.Settings.Get<DatabaseAuctionPoolsScriptable>()) >= inLot);

        public bool IsOften(ItemState state, double inLot) => goal.HasLots((auction, spawn) => CountFinds(auction, spawn) * auction.itemState.GetStateProbability(state) >= inLot);

        bool HasLots(Func<SettingsAuctionData, SettingsPoolSpawnData, bool> areSuch) => goal.OpenStorages.Select(pin => goal.Settings.FindFirstAuction(pin)).OfType<SettingsAuctionData>()
            .Any(auction => auction.GetDefaultPool(goal.Player.Status.level) is { } spawn && areSuch(auction, spawn));
    }

    static double CountFinds(SettingsAuctionData auction, SettingsPoolSpawnData spawn) => auction.unitAmount * (spawn.minItems + spawn.maxItems) / 2.0;

    static double ShareOf(SettingsPoolSpawnData spawn, Func<RuntimeItemData, bool> isMeant, DatabaseAuctionPoolsScriptable pools) => spawn.pools.Sum(pool => pools.GetPoolById(pool.poolConfigId) is { enabled: true } finds
        ? pool.probability * finds.items.Where(item => isMeant(new() { itemConfigId = item.itemConfigId })).Sum(static item => item.probability) / finds.items.Sum(static item => item.probability)
        : 0) / spawn.pools.Sum(static pool => pool.probability);
}

namespace Bench;

/// <summary>The actions by which a simulated player progresses on the map. The player buys each new map pin as soon as it is affordable.</summary>
static class MapPlayerActions
{
    const double ActionMinutes = 0.2;

    public static IEnumerable<SimulatedPlayerAction> Steps => [new(32, CollectHuntReward), new(55, BuyNextPin)];

    /// <summary>Collects the reward of a scavenger hunt, once the player has found all its items.</summary>
    static bool CollectHuntReward(SimulatedPlayer simulation)
    {
        var completedPin = simulation.Settings.Get<SettingsMapGameplayPinsScriptable>().Data.gameplayPinsData.Find(pin =>
            pin.scavengeHunt is { id.Length: > 0 } hunt && !simulation.Player.GetOrAddPinState(pin.id).hasCollectedScavenge
            && simulation.Settings.Get<DatabaseAuctionPoolsScriptable>().GetPoolById(hunt.id)!.items
                .TrueForAll(item => simulation.Player.DiscoveredItemCatalog.kinds.ContainsKey(item.itemConfigId))
            && simulation.TryRequest(EndpointType.PostCollectScavenge, new CollectScavengeHuntRewardRequest { pinConfigId = pin.id }, ActionMinutes));
        if (completedPin is not null)
            simulation.DoubleWithAd(AdLocationIds.ScavengeReward, completedPin.scavengeHunt!.rewards);
        return completedPin is not null;
    }

    /// <summary>Returns all classic auctions that the player can play now, each with its map pin.</summary>
    public static IEnumerable<(GameplayPinData Pin, SettingsAuctionData Auction)> GetOpenAuctions(SimulatedPlayer simulation)
    {
        var player = simulation.Player.ReadMainRecords(simulation.Now);
        var progress = new PlayerProgress(simulation.Player, simulation.Settings);
        var now = simulation.Now;
        var auctions = simulation.Settings.Get<DatabaseAuctionsScriptable>();
        return simulation.Settings.Get<SettingsMapGameplayPinsScriptable>().Data.gameplayPinsData
            .Where(static pin => pin is { enableOnMap: true, mapPinType: not MapPinType.BIG_FIVE_COLLECTION })
            .SelectMany(static pin => pin.auctionsData, (pin, offer) => (pin, auction: auctions.GetAuctionById(offer.auctionId)!))
            .Where(one => one.auction.gameplayType == GameplayType.CLASSIC && one.auction.IsPlayable(player, progress, now));
    }

    public static bool IsUnlocked(SimulatedPlayer simulation, GameplayPinData pin) =>
        pin.unlockCost is not { price: > 0 } || simulation.Player.GetOrAddPinState(pin.id).isBought;

    static bool BuyNextPin(SimulatedPlayer simulation) =>
        GetOpenAuctions(simulation).FirstOrDefault(one => !IsUnlocked(simulation, one.Pin)).Pin is { unlockCost: { } cost } pin
        && simulation.CanAfford([cost])
        && simulation.TryRequest(EndpointType.PostPurchaseMapPin, new { pinConfigId = pin.id }, ActionMinutes, $"opens {pin.id}");
}

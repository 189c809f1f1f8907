namespace Bench;

/// <summary>The actions by which a simulated player progresses on the map. The player buys each new map pin as soon as it is affordable.</summary>
static class MapPlayerActions
{
    const double ActionMinutes = 0.2;

    public static IEnumerable<SimulatedPlayerAction> Steps => [new(32, CollectHuntReward), new(55, BuyNextPin)];

    /// <summary>Collects the reward of a scavenger hunt, once the player has found all its items.</summary>
    static bool CollectHuntReward(SimulatedPlayer simulation)
    {
        foreach (var pin in simulation.Settings.Get<SettingsMapGameplayPinsScriptable>().Data.gameplayPinsData)
        {
            if (!CanCollectHuntReward(simulation, pin))
                continue;

            var request = new CollectScavengeHuntRewardRequest { pinConfigId = pin.id };
            if (simulation.TryRequest(EndpointType.PostCollectScavenge, request, ActionMinutes))
            {
                simulation.DoubleWithAd(AdLocationIds.ScavengeReward, pin.scavengeHunt!.rewards);
                return true;
            }
        }

        return false;
    }

    static bool CanCollectHuntReward(SimulatedPlayer simulation, GameplayPinData pin)
    {
        var hasHunt = pin.scavengeHunt is { id.Length: > 0 };
        if (!hasHunt || simulation.Player.GetOrAddPinState(pin.id).hasCollectedScavenge)
            return false;

        var wantedItems = simulation.Settings.Get<DatabaseAuctionPoolsScriptable>().GetPoolById(pin.scavengeHunt!.id)!.items;
        var foundItems = simulation.Player.DiscoveredItemCatalog.kinds;
        return wantedItems.TrueForAll(item => foundItems.ContainsKey(item.itemConfigId));
    }

    /// <summary>Returns all classic auctions that the player can play now, each with its map pin.</summary>
    public static IEnumerable<(GameplayPinData Pin, SettingsAuctionData Auction)> GetOpenAuctions(SimulatedPlayer simulation)
    {
        var player = simulation.Player.ReadMainRecords(simulation.Now);
        var progress = new PlayerProgress(simulation.Player, simulation.Settings);
        var auctions = simulation.Settings.Get<DatabaseAuctionsScriptable>();
        foreach (var pin in simulation.Settings.Get<SettingsMapGameplayPinsScriptable>().Data.gameplayPinsData)
        {
            var needsInvitation = pin.mapPinType == MapPinType.BIG_FIVE_COLLECTION;
            if (!pin.enableOnMap || needsInvitation)
                continue;

            foreach (var offer in pin.auctionsData)
            {
                var auction = auctions.GetAuctionById(offer.auctionId)!;
                if (auction.gameplayType == GameplayType.CLASSIC && auction.IsPlayable(player, progress, simulation.Now))
                    yield return (pin, auction);
            }
        }
    }

    public static bool IsUnlocked(SimulatedPlayer simulation, GameplayPinData pin) =>
        pin.unlockCost is not { price: > 0 } || simulation.Player.GetOrAddPinState(pin.id).isBought;

    /// <summary>Buys the first pin on the map that has an open auction and isn't unlocked yet.</summary>
    static bool BuyNextPin(SimulatedPlayer simulation)
    {
        var pin = GetOpenAuctions(simulation).FirstOrDefault(one => !IsUnlocked(simulation, one.Pin)).Pin;
        if (pin?.unlockCost is not { } cost || !simulation.CanAfford([cost]))
            return false;

        return simulation.TryRequest(EndpointType.PostPurchaseMapPin, new { pinConfigId = pin.id }, ActionMinutes, $"opens {pin.id}");
    }
}

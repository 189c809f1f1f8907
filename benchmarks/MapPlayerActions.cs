namespace Bench;

/// <summary>How a simulated player progresses on the map: each new pin is bought as soon as it is affordable.</summary>
static class MapPlayerActions
{
    const double Purchase = 0.2;

    public static IEnumerable<SimulatedPlayerAction> Steps => [new(32, CollectHuntReward), new(55, BuyNextPin)];

    /// <summary>Collects the reward of a scavenge hunt, once the player has found all its items.</summary>
    static bool CollectHuntReward(SimulatedPlayer life)
    {
        var done = life.Settings.Get<SettingsMapGameplayPinsScriptable>().Data.gameplayPinsData.Find(pin =>
            pin.scavengeHunt is { id.Length: > 0 } hunt && !life.Player.GetPinState(pin.id).hasCollectedScavenge
            && life.Settings.Get<DatabaseAuctionPoolsScriptable>().GetPoolById(hunt.id)!.items
                .TrueForAll(item => life.Player.Catalogue.kinds.ContainsKey(item.itemConfigId))
            && life.TryRequest(EndpointType.PostCollectScavenge, new CollectScavengeRequest { pinConfigId = pin.id }, Purchase));
        if (done is not null)
            life.DoubleWithAd(AdLocations.ScavengeReward, done.scavengeHunt!.rewards);
        return done is not null;
    }

    /// <summary>Returns all classic auctions on the map that the player can play, each with its pin.</summary>
    public static IEnumerable<(GameplayPinData Pin, SettingsAuctionData Auction)> GetOpenAuctions(SimulatedPlayer life)
    {
        var (player, progress, now) = (life.Player.ReadMainRecords(life.Now), new AuctionProgress(life.Player, life.Settings), life.Now);
        var auctions = life.Settings.Get<DatabaseAuctionsScriptable>();
        return life.Settings.Get<SettingsMapGameplayPinsScriptable>().Data.gameplayPinsData
            .Where(static pin => pin is { enableOnMap: true, mapPinType: not MapPinType.BIG_FIVE_COLLECTION })
            .SelectMany(static pin => pin.auctionsData, (pin, offer) => (pin, auction: auctions.GetAuctionById(offer.auctionId)!))
            .Where(one => one.auction.gameplayType == GameplayType.CLASSIC && one.auction.IsPlayable(player, progress, now));
    }

    public static bool IsUnlocked(SimulatedPlayer life, GameplayPinData pin) =>
        pin.unlockCost is not { price: > 0 } || life.Player.GetPinState(pin.id).isBought;

    static bool BuyNextPin(SimulatedPlayer life) => GetOpenAuctions(life).FirstOrDefault(one => !IsUnlocked(life, one.Pin)).Pin is { unlockCost: { } cost } pin
        && life.CanAfford([cost]) && life.TryRequest(EndpointType.PostPurchaseMapPin, new { pinConfigId = pin.id }, Purchase, $"opens {pin.id}");
}

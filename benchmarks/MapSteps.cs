namespace Bench;

/// <summary>How a simulated player progresses on the map: each new pin is bought as soon as it is affordable.</summary>
static class MapSteps
{
    const double Purchase = 0.2;

    public static IEnumerable<LifeStep> Steps => [new(32, Hunt), new(55, Open)];

    /// <summary>Collects the reward of a scavenge hunt, once the player has found all its items.</summary>
    static bool Hunt(Life life)
    {
        var done = life.Settings.Get<SettingsMapGameplayPinsScriptable>().Data.gameplayPinsData.Find(pin =>
            pin.scavengeHunt is { id.Length: > 0 } hunt && !life.Player.OwnPin(pin.id).hasCollectedScavenge
            && life.Settings.Get<DatabaseAuctionPoolsScriptable>().GetPoolById(hunt.id)!.items.TrueForAll(item => life.Player.Catalogue.kinds.ContainsKey(item.itemConfigId))
            && life.Try(EndpointType.PostCollectScavenge, new CollectScavengeRequest { pinConfigId = pin.id }, Purchase));
        if (done is not null)
            life.Double(AdLocations.Hunt, done.scavengeHunt!.rewards);
        return done is not null;
    }

    /// <summary>Returns all classic auctions on the map that the player can play, each with its pin.</summary>
    public static IEnumerable<(GameplayPinData Pin, SettingsAuctionData Auction)> GetOpenAuctions(Life life)
    {
        var (player, progress, now) = (life.Player.ReadAll(life.Now), new AuctionProgress(life.Player, life.Settings), life.Now);
        var auctions = life.Settings.Get<DatabaseAuctionsScriptable>();
        return life.Settings.Get<SettingsMapGameplayPinsScriptable>().Data.gameplayPinsData
            .Where(static pin => pin is { enableOnMap: true, mapPinType: not MapPinType.BIG_FIVE_COLLECTION })
            .SelectMany(static pin => pin.auctionsData, (pin, offer) => (pin, auction: auctions.GetAuctionById(offer.auctionId)!))
            .Where(one => one.auction.gameplayType == GameplayType.CLASSIC && one.auction.IsPlayable(player, progress, now));
    }

    public static bool IsFree(Life life, GameplayPinData pin) => pin.unlockCost is not { price: > 0 } || life.Player.OwnPin(pin.id).isBought;

    static bool Open(Life life) => GetOpenAuctions(life).FirstOrDefault(one => !IsFree(life, one.Pin)).Pin is { unlockCost: { } cost } pin
        && life.CanSpare([cost]) && life.Try(EndpointType.PostPurchaseMapPin, new { pinConfigId = pin.id }, Purchase, $"opens {pin.id}");
}

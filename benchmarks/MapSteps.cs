namespace Bench;

/// <summary>How a new player travels the road of the map: he buys the way into its next stop as soon as he has earned it.</summary>
static class MapSteps
{
    const double Purchase = 0.2;

    public static IEnumerable<HourStep> Steps => [new(55, Open)];

    /// <summary>What the player has earned, wherever on the map it is held.</summary>
    public static IEnumerable<(GameplayPinData Pin, SettingsAuctionData Auction)> GetOpenAuctions(FirstHour hour)
    {
        var (player, progress, now) = (hour.Player.ReadAll(hour.Now), new AuctionProgress(hour.Player, hour.Settings), hour.Now);
        var auctions = hour.Settings.Get<DatabaseAuctionsScriptable>();
        return hour.Settings.Get<SettingsMapGameplayPinsScriptable>().Data.gameplayPinsData
            .Where(static pin => pin is { enableOnMap: true, mapPinType: not MapPinType.BIG_FIVE_COLLECTION })
            .SelectMany(static pin => pin.auctionsData, (pin, offer) => (pin, auction: auctions.GetAuctionById(offer.auctionId)!))
            .Where(one => one.auction.gameplayType == GameplayType.CLASSIC && one.auction.IsPlayable(player, progress, now));
    }

    public static bool IsFree(FirstHour hour, GameplayPinData pin) => pin.unlockCost is not { price: > 0 } || hour.Player.OwnPin(pin.id).isBought;

    static bool Open(FirstHour hour) => GetOpenAuctions(hour).FirstOrDefault(one => !IsFree(hour, one.Pin)).Pin is { unlockCost: { } cost } pin
        && hour.Player.Wallet.sc - cost.price >= FirstHour.SmallestBid && hour.Try(EndpointType.PostPurchaseMapPin, new { pinConfigId = pin.id }, Purchase, $"opens {pin.id}");
}

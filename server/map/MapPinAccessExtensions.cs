namespace Vantor.Server;

/// <summary>Checks whether a player may enter an auction through a map pin.</summary>
public static class MapPinAccessExtensions
{
    extension(Player player)
    {
        /// <summary>Returns whether the player can enter the first auction of a map pin now.</summary>
        public bool CanEnterDefaultAuction(GameplayPinData mapPin, Settings settings, DateTime now) =>
            mapPin.enableOnMap && settings.FindDefaultAuction(mapPin) is { } auction
            && player.GetReadOnly<PlayerGameplayData>().mapPinsData.HasAccessToPin(mapPin)
            && auction.IsPlayable(player.ReadMainRecords(now), new PlayerProgress(player, settings), now);

        /// <summary>Throws <see cref="ApiException"/> if the player may not enter the auction through this map pin. Doesn't check whether the pin is visible,
        /// because only the client knows that.</summary>
        public void ThrowUnlessCanEnterAuction(string mapPinId, SettingsAuctionData auction, Settings settings, DateTime now)
        {
            var pin = settings.Get<SettingsMapGameplayPinsScriptable>().Data.GetGameplayPinDataById(mapPinId);
            ApiException.ThrowUnless(pin is { enableOnMap: true } && pin.HasAuction(auction.id), "This auction isn't held there");
            ApiException.ThrowUnless(auction.IsPlayable(player.ReadMainRecords(now), new PlayerProgress(player, settings), now),
                "The player can't enter this auction yet");
            ApiException.ThrowUnless(player.Get<PlayerGameplayData>().mapPinsData.HasAccessToPin(pin!), "The way in has to be bought first");
            ApiException.ThrowUnless(pin!.mapPinType != MapPinType.BIG_FIVE
                || player.Get<PlayerAuctionsBigTasksData>().GetPinAuctionBigTasksData(mapPinId)
                    ?.AllCollected(pin.auctionsData.Find(offer => offer.auctionId == auction.id)!.order) == true, "The tasks before this find come first");
            ApiException.ThrowUnless(pin.mapPinType != MapPinType.BIG_FIVE || !auction.unitOverride
                .Exists(unit => unit.items.Exists(find => player.DiscoveredItemCatalog.kinds.ContainsKey(find.itemConfigId))), "This vault is empty");
            ApiException.ThrowUnless(pin.mapPinType != MapPinType.BIG_FIVE_COLLECTION
                || player.Get<PlayerGameplayData>().GetAuctionInvite() is { } invite && invite.pinConfigId == mapPinId
                    && invite.HasAuctionInvite(now - OfferGracePeriod.Duration), "Only who is invited may enter");
        }
    }
}

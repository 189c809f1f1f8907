namespace Vantor.Server;

/// <summary>Checks whether a player may enter an auction through a map pin.</summary>
public static class MapPinAccessExtensions
{
    extension(Player player)
    {
        /// <summary>Returns whether the player can enter the first auction of a map pin now.</summary>
        public bool CanEnterDefaultAuction(GameplayPinData mapPin, Settings settings, DateTime now)
        {
            var auction = settings.FindDefaultAuction(mapPin);
            if (auction is null || !mapPin.enableOnMap)
                return false;

            var hasAccess = player.GetReadOnly<PlayerGameplayData>().mapPinsData.HasAccessToPin(mapPin);
            return hasAccess && player.MeetsRequirements(auction, settings, now);
        }

        bool MeetsRequirements(SettingsAuctionData auction, Settings settings, DateTime now) =>
            auction.IsPlayable(player.ReadMainRecords(now), new PlayerProgress(player, settings), now);

        /// <summary>Returns whether the player meets the requirements of at least one of the map pin's auctions.</summary>
        internal bool MeetsRequirementsOfAnyAuction(GameplayPinData mapPin, Settings settings, DateTime now)
        {
            var auctions = mapPin.auctionsData.Select(offer => settings.Get<DatabaseAuctionsScriptable>().GetAuctionById(offer.auctionId));
            return auctions.Any(auction => auction is not null && player.MeetsRequirements(auction, settings, now));
        }

        /// <summary>Throws <see cref="ApiException"/> if the player may not enter the auction through this map pin. Doesn't check whether the pin is visible,
        /// because only the client knows that.</summary>
        public void ThrowUnlessCanEnterAuction(string mapPinId, SettingsAuctionData auction, Settings settings, DateTime now)
        {
            var pin = settings.Get<SettingsMapGameplayPinsScriptable>().Data.GetGameplayPinDataById(mapPinId);
            ApiException.ThrowUnless(pin is { enableOnMap: true } && pin.HasAuction(auction.id), "This auction isn't held there");
            ApiException.ThrowUnless(player.MeetsRequirements(auction, settings, now), "The player can't enter this auction yet");

            var gameplayData = player.Get<PlayerGameplayData>();
            ApiException.ThrowUnless(gameplayData.mapPinsData.HasAccessToPin(pin), "The way in has to be bought first");
            if (pin.mapPinType == MapPinType.BIG_FIVE)
                player.ThrowUnlessCanEnterBig5Auction(pin, auction);
            if (pin.mapPinType == MapPinType.BIG_FIVE_COLLECTION)
                ThrowUnlessInvited(gameplayData.GetAuctionInvite(), mapPinId, now);
        }

        /// <summary>Throws <see cref="ApiException"/> if the player hasn't completed
        /// the tasks before this auction, or has already won its Big 5 item.</summary>
        void ThrowUnlessCanEnterBig5Auction(GameplayPinData pin, SettingsAuctionData auction)
        {
            var auctionNumber = pin.auctionsData.Find(offer => offer.auctionId == auction.id)!.order;
            var tasks = player.Get<PlayerAuctionsBigTasksData>().GetPinAuctionBigTasksData(pin.id);
            ApiException.ThrowUnless(tasks?.AllCollected(auctionNumber) == true, "The tasks before this find come first");

            var offeredItems = auction.unitOverride.SelectMany(static unit => unit.items);
            var hasWonItem = offeredItems.Any(item => player.DiscoveredItemCatalog.kinds.ContainsKey(item.itemConfigId));
            ApiException.ThrowUnless(!hasWonItem, "This vault is empty");
        }
    }

    /// <summary>Throws <see cref="ApiException"/> if the player isn't invited to this map pin. An invitation that has just ended still counts, because the
    /// player may have had to buy energy first.</summary>
    static void ThrowUnlessInvited(AuctionInvite? invitation, string mapPinId, DateTime now)
    {
        var earliestAcceptedEnd = now - OfferGracePeriod.Duration;
        var isInvited = invitation?.pinConfigId == mapPinId && invitation.HasAuctionInvite(earliestAcceptedEnd);
        ApiException.ThrowUnless(isInvited, "Only who is invited may enter");
    }
}

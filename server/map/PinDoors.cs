namespace Vantor.Server;

/// <summary>Checks whether a player may enter an auction through a map pin.</summary>
public static class PinDoors
{
    extension(Player player)
    {
        /// <summary>Returns whether the player can enter the first auction of a pin now.</summary>
        public bool IsOpen(GameplayPinData pin, Settings settings, DateTime now) => pin.enableOnMap && settings.FindFirstAuction(pin) is { } auction
            && player.Look<PlayerGameplayData>().mapPinsData.HasBought(pin)
            && auction.IsPlayable(player.ReadAll(now), new AuctionProgress(player, settings), now);

        /// <summary>Throws <see cref="Refusal"/> if the player may not enter. Doesn't check whether the pin is visible, because only the client knows when
        /// the player first saw it.</summary>
        public void CheckMayEnter(string pinId, SettingsAuctionData auction, Settings settings, DateTime now)
        {
            var pin = settings.Get<SettingsMapGameplayPinsScriptable>().Data.GetGameplayPinDataById(pinId);
            Refusal.Unless(pin is { enableOnMap: true } && pin.Offers(auction.id), "This auction isn't held there");
            Refusal.Unless(auction.IsPlayable(player.ReadAll(now), new AuctionProgress(player, settings), now), "The player can't enter this auction yet");
            Refusal.Unless(player.Get<PlayerGameplayData>().mapPinsData.HasBought(pin!), "The way in has to be bought first");
            Refusal.Unless(pin!.mapPinType != MapPinType.BIG_FIVE
                || player.Get<PlayerAuctionsBigTasksData>().GetPinAuctionBigTasksData(pinId)?.AllCollected(pin.auctionsData.Find(offer => offer.auctionId == auction.id)!.order) == true, "The tasks before this find come first");
            Refusal.Unless(pin.mapPinType != MapPinType.BIG_FIVE || !auction.unitOverride.Exists(unit => unit.items.Exists(find => player.Catalogue.kinds.ContainsKey(find.itemConfigId))), "This vault is empty");
            Refusal.Unless(pin.mapPinType != MapPinType.BIG_FIVE_COLLECTION
                || player.Get<PlayerGameplayData>().GetAuctionInvite() is { } invite && invite.pinConfigId == pinId && invite.HasAuctionInvite(now - Courtesy.Span), "Only who is invited may enter");
        }
    }
}

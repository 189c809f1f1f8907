namespace Vantor.Server;

/// <summary>Charges players for entering auctions. The price depends on how often they have entered.</summary>
public static class AuctionEntryExtensions
{
    extension(Player player)
    {
        /// <summary>Takes the price of the next entry and counts it. The first entry after a cooldown starts the next cooldown.</summary>
        /// <param name="entry">The client's id for this entry. It stays the same when the client repeats its request.</param>
        /// <param name="currency">The currency that the player has chosen. If the price isn't available in it, the first possible currency is used.</param>
        /// <param name="withAd">True when the player has watched an ad, which makes the first entry of a classic auction cheaper.</param>
        public AuctionData EnterAuction(SettingsAuctionData auction, string entry, string currency, bool withAd, Settings settings, DateTime now)
        {
            var uses = player.Get<PlayerGameplayData>();
            var use = uses.GetAuctionData(auction.id);
            if (use is null)
                uses.AddAuctionData(use = new() { auctionId = auction.id });
            if (use.endDateTime <= now)
            {
                use.numEntries = 0;
                use.endDateTime = now.AddMinutes(auction.cooldownMins);
            }
            use.numEntries++;
            ApiException.ThrowUnless(use.numEntries <= Math.Max(1, auction.GetLargestNumEntries()), "The auction is closed for a while");
            var isCheaper = withAd && use.numEntries == 1 && auction.gameplayType == GameplayType.CLASSIC;
            if (isCheaper)
                player.PayWithAd(AdLocations.AuctionEntry, settings, now);
            if (auction.GetCostForCurrentNumEntries(use.numEntries)?.cost is { Length: > 0 } prices)
            {
                var price = Array.Find(prices, one => one.currencySubType == currency) ?? prices[0];
                var amount = isCheaper
                    ? auction.GetCostEnergy(hasDiscount: true, settings.Get<SettingsEconomyConfigScriptable>().Data) ?? price.price
                    : price.price;
                player.Pay([Currencies.CreateCost(SubTypeParser.GetCurrencyTypeFromString(price.currencyType, price.currencySubType), amount)]);
            }
            use.amountPlayed++;
            use.paidEntry = entry;
            return use;
        }
    }
}

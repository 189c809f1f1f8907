namespace Vantor.Server;

/// <summary>Charges players for entering auctions. The price depends on how often the player has entered the same auction.</summary>
public static class AuctionEntryFeeExtensions
{
    extension(Player player)
    {
        /// <summary>Takes the price of the player's next entry, and counts the entry. The first entry after a cooldown starts the next cooldown.</summary>
        /// <param name="uniqueEntryId">The client's id for this entry. It stays the same when the client repeats its request.</param>
        /// <param name="chosenCurrency">The currency that the player has chosen.
        /// If the entry has no price in this currency, the first possible one is used.</param>
        /// <param name="hasWatchedAd">True when the player has watched an ad, which makes the first entry of a classic auction cheaper.</param>
        public AuctionData PayEntryFeeAndGetAuctionData(SettingsAuctionData auction, string uniqueEntryId,
            string chosenCurrency, bool hasWatchedAd, Settings settings, DateTime now)
        {
            var gameplayData = player.Get<PlayerGameplayData>();
            var entryData = gameplayData.GetAuctionData(auction.id);
            if (entryData is null)
                gameplayData.AddAuctionData(entryData = new() { auctionId = auction.id });
            if (entryData.endDateTime <= now)
            {
                entryData.numEntries = 0;
                entryData.endDateTime = now.AddMinutes(auction.cooldownMins);
            }

            entryData.numEntries++;
            ApiException.ThrowUnless(entryData.numEntries <= Math.Max(1, auction.GetLargestNumEntries()), "The auction is closed for a while");
            var isCheaper = hasWatchedAd && entryData.numEntries == 1 && auction.gameplayType == GameplayType.CLASSIC;
            if (isCheaper)
                player.PayWithAd(AdLocationIds.AuctionEntryDiscount, settings, now);
            if (auction.GetCostForCurrentNumEntries(entryData.numEntries)?.cost is { Length: > 0 } prices)
            {
                var price = Array.Find(prices, cost => cost.currencySubType == chosenCurrency) ?? prices[0];
                var amount = isCheaper
                    ? auction.GetCostEnergy(hasDiscount: true, settings.Get<SettingsEconomyConfigScriptable>().Data) ?? price.price
                    : price.price;
                player.PayCosts([Currencies.CreateCost(SubTypeParser.GetCurrencyTypeFromString(price.currencyType, price.currencySubType), amount)]);
            }

            entryData.amountPlayed++;
            entryData.paidEntry = uniqueEntryId;
            return entryData;
        }
    }
}

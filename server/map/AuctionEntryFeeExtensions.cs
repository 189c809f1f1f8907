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
            var entryData = player.GetOrAddAuctionData(auction.id);
            var isCooldownOver = entryData.endDateTime <= now;
            if (isCooldownOver)
            {
                entryData.numEntries = 0;
                entryData.endDateTime = now.AddMinutes(auction.cooldownMins);
            }

            entryData.numEntries++;
            ApiException.ThrowUnless(entryData.numEntries <= Math.Max(1, auction.GetLargestNumEntries()), "The auction is closed for a while");

            var hasDiscount = hasWatchedAd && entryData.numEntries == 1 && auction.gameplayType == GameplayType.CLASSIC;
            if (hasDiscount)
                player.PayWithAd(AdLocationIds.AuctionEntryDiscount, settings, now);
            player.PayEntryFee(auction, entryData.numEntries, chosenCurrency, hasDiscount, settings);

            entryData.amountPlayed++;
            entryData.paidEntry = uniqueEntryId;
            return entryData;
        }

        AuctionData GetOrAddAuctionData(string auctionId)
        {
            var gameplayData = player.Get<PlayerGameplayData>();
            var existingData = gameplayData.GetAuctionData(auctionId);
            if (existingData is not null)
                return existingData;

            var newData = new AuctionData { auctionId = auctionId };
            gameplayData.AddAuctionData(newData);
            return newData;
        }

        /// <summary>Takes the price of an entry in the chosen currency, or in the first possible one. Does nothing if the entry is free.</summary>
        /// <param name="entryNumber">How often the player has entered the auction since its last cooldown, including this entry.</param>
        void PayEntryFee(SettingsAuctionData auction, int entryNumber, string chosenCurrency, bool hasDiscount, Settings settings)
        {
            var possiblePrices = auction.GetCostForCurrentNumEntries(entryNumber)?.cost ?? [];
            if (possiblePrices.Length == 0)
                return;

            var price = Array.Find(possiblePrices, candidate => candidate.currencySubType == chosenCurrency) ?? possiblePrices[0];
            var amount = price.price;
            if (hasDiscount)
                amount = auction.GetCostEnergy(hasDiscount, settings.Get<SettingsEconomyConfigScriptable>().Data) ?? amount;

            var currency = SubTypeParser.GetCurrencyTypeFromString(price.currencyType, price.currencySubType);
            player.PayCosts([Currencies.CreateCost(currency, amount)]);
        }
    }
}

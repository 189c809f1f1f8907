namespace Vantor.Server;

/// <summary>Counts how often a player enters an auction, and says what the next entry costs.</summary>
public static class AuctionEntries
{
    extension(Player player)
    {
        /// <summary>Takes the price of the next entry and counts it. The first one after a break starts the next break.</summary>
        /// <param name="entry">The same one as long as the player hasn't seen what he has paid for.</param>
        /// <param name="currency">The one that the player chose where several are taken; else the first.</param>
        /// <param name="withAd">The player offers an ad, which makes the first entry of a classic auction cheaper.</param>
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
            Refusal.Unless(use.numEntries <= Math.Max(1, auction.GetLargestNumEntries()), "The auction is closed for a while");
            var isCheaper = withAd && use.numEntries == 1 && auction.gameplayType == GameplayType.CLASSIC;
            if (isCheaper)
                player.PayWithAd(AdLocations.Entry, settings, now);
            if (auction.GetCostForCurrentNumEntries(use.numEntries)?.cost is { Length: > 0 } prices)
            {
                var price = Array.Find(prices, one => one.currencySubType == currency) ?? prices[0];
                var amount = isCheaper ? auction.GetCostEnergy(hasDiscount: true, settings.Get<SettingsEconomyConfigScriptable>().Data) ?? price.price : price.price;
                player.Pay([Currencies.CreateCost(SubTypes.GetCurrencyTypeFromString(price.currencyType, price.currencySubType), amount)]);
            }
            use.amountPlayed++;
            use.paidEntry = entry;
            return use;
        }
    }
}

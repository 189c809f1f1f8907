namespace Vantor.Server;

/// <summary>Counts how often a player enters an auction, and says what the next entry costs.</summary>
public static class AuctionEntries
{
    extension(Player player)
    {
        /// <summary>Takes the price of the next entry and counts it. The first one after a break starts the next break.</summary>
        /// <param name="currency">The one that the player chose where several are taken; else the first.</param>
        public AuctionData EnterAuction(SettingsAuctionData auction, string currency, DateTime now)
        {
            var uses = player.Get<PlayerGameplayData>().auctionsData;
            var use = uses.Find(one => one.auctionId == auction.id);
            if (use is null)
                uses.Add(use = new() { auctionId = auction.id });
            if (use.endDateTime <= now)
            {
                use.numEntries = 0;
                use.endDateTime = now.AddMinutes(auction.cooldownMins);
            }
            use.numEntries++;
            Refusal.Unless(use.numEntries <= Math.Max(1, auction.GetLargestNumEntries()), "The auction is closed for a while");
            var prices = auction.entrances.Last(entrance => entrance.numEntries <= Math.Max(1, use.numEntries)).cost;
            if (prices.Length > 0)
            {
                var price = Array.Find(prices, one => one.currencySubType == currency) ?? prices[0];
                player.Pay([Currencies.CreateCost(SubTypes.GetCurrencyTypeFromString(price.currencyType, price.currencySubType), price.price)]);
            }
            use.amountPlayed++;
            return use;
        }
    }
}

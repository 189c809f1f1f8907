namespace Vantor;

/// <summary>How bids rise, for those who make them and for the server that checks them.</summary>
public static class Bidding
{
    extension(SettingsClassicAuctionGameplayData settings)
    {
        /// <summary>The lowest bid that wins a unit against rivals who go up to their limit.</summary>
        public int GetLowestWinningBid(int initialValue, int highestLimit)
        {
            var bid = initialValue;
            while (settings.GetIncrementForValue(bid) is > 0 and var step && bid + step <= highestLimit)
                bid += step;
            return bid;
        }

        /// <summary>How often rivals bid in turn who all go up to the same limit.</summary>
        public int CountBids(int initialValue, int highestLimit)
        {
            var (bids, last) = (initialValue <= highestLimit ? 1 : 0, settings.GetLowestWinningBid(initialValue, highestLimit));
            for (var bid = initialValue; bid < last; bid += settings.GetIncrementForValue(bid))
                bids++;
            return bids;
        }

        /// <summary>The price after this one, when prices fall: the way by which they rise, backwards.</summary>
        public int StepDown(int price) => price - settings.GetIncrementForValue(price - 1);

        /// <summary>The lowest falling price at which a unit can still be had: the first one that a rival pays.</summary>
        public int GetLowestFallingPrice(int initialValue, int highestLimit)
        {
            var price = initialValue;
            while (price > highestLimit && settings.StepDown(price) is >= 1 and var next)
                price = next;
            return price;
        }

        /// <summary>What the player is asked for a unit once his rivals have settled it among themselves.</summary>
        public int GetOffer(int initialValue, int highestLimit)
        {
            var bid = settings.GetLowestWinningBid(initialValue, highestLimit);
            return highestLimit < initialValue ? initialValue : bid + settings.GetIncrementForValue(bid);
        }
    }
}

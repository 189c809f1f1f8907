namespace Vantor;

/// <summary>Calculates how bids rise and prices fall. The server uses this to check the bids that the client reports.</summary>
public static class BiddingExtensions
{
    extension(SettingsClassicAuctionGameplayData settings)
    {
        /// <summary>Returns the lowest bid that no rival will exceed. Each rival has a limit, which is the highest bid that the rival will make.</summary>
        public int GetLowestWinningBid(int startingPrice, int highestRivalBidLimit)
        {
            // an increment is 0 only if the settings contain none
            var bid = startingPrice;
            var increment = settings.GetIncrementForValue(bid);
            while (increment > 0 && bid + increment <= highestRivalBidLimit)
            {
                bid += increment;
                increment = settings.GetIncrementForValue(bid);
            }

            return bid;
        }

        /// <summary>Returns the price that follows this one in a Dutch auction, where prices fall.
        /// They fall by the same steps by which bids rise in other auctions.</summary>
        public int GetNextDutchAuctionPrice(int currentPrice) => currentPrice - settings.GetIncrementForValue(currentPrice - 1);

        /// <summary>Returns the price at which the first rival buys a unit in a Dutch auction, where prices fall. The player can't get it for less.</summary>
        public int GetLowestDutchAuctionPrice(int startingPrice, int highestRivalBidLimit)
        {
            var price = startingPrice;
            while (price > highestRivalBidLimit)
            {
                var nextPrice = settings.GetNextDutchAuctionPrice(price);
                var isLowestPrice = nextPrice < 1;
                if (isLowestPrice)
                    break;
                price = nextPrice;
            }

            return price;
        }

        /// <summary>Returns the price that the player can accept or refuse in a bid-or-pass auction, after the rivals have bid against each other.</summary>
        public int GetPriceInBidOrPassAuction(int startingPrice, int highestRivalBidLimit)
        {
            var canRivalsBid = highestRivalBidLimit >= startingPrice;
            if (!canRivalsBid)
                return startingPrice;

            // the rivals stop at the bid that none of them exceeds
            var highestRivalBid = settings.GetLowestWinningBid(startingPrice, highestRivalBidLimit);
            return highestRivalBid + settings.GetIncrementForValue(highestRivalBid);
        }
    }
}

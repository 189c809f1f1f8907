namespace Vantor;

/// <summary>A storage unit that is sold to the highest bidder, with the bids so far.</summary>
public class ClassicAuctionUnitModel(List<RuntimeItemData> itemsData, AsyncItemViewList itemViews, int unitIndex)
    : GameplayUnitModel(itemsData, itemViews, unitIndex)
{
    /// <summary>The index of the last bidder; -1 if there is no bid yet.</summary>
    public int lastBidder { get; private set; } = -1;

    /// <summary>The index of the bidder who made the second-to-last bid; -1 if there are fewer than two bids.</summary>
    public int secondToLastBidder { get; private set; } = -1;
    public bool lastBidderIsPlayer { get; private set; }
    public int initialBidValue { get; private set; }
    public int lastBidValue { get; private set; }

    /// <summary>The price of the next bid.</summary>
    public int nextBidValue { get; private set; }
    public int playerMaxBid { get; private set; }
    public int totalBids { get; private set; }
    public int bidsByPlayer { get; private set; }
    public int bidsWithoutPlayer { get; private set; }

    public bool WasBiddenOn => lastBidder != -1;

    public void MakeBid(Bidder bidder, bool isPlayer)
    {
        MakeBidWithoutEvent(bidder, isPlayer);
        Send(new OnAuctionBid(bidder, lastBidValue));
    }

    /// <summary>Records a bid at the current price without sending an event. The price of the next bid must be set afterwards.</summary>
    public void MakeBidWithoutEvent(Bidder bidder, bool isPlayer)
    {
        secondToLastBidder = lastBidder;
        lastBidder = bidder.bidderIndex;
        lastBidderIsPlayer = isPlayer;
        lastBidValue = nextBidValue;
        totalBids++;
        if (isPlayer)
        {
            playerMaxBid = lastBidValue;
            bidsByPlayer++;
        }
        else
            bidsWithoutPlayer++;
    }

    /// <summary>Raises the last bid to the next price, as if the same bidder had bid again.</summary>
    public void ForceExtraBid()
    {
        lastBidValue = nextBidValue;
        totalBids++;
    }

    public void SetNextBidValue(int value, bool isInitialValue = false)
    {
        nextBidValue = value;
        if (isInitialValue)
            initialBidValue = value;
    }

    public override bool IsOwnedByPlayer() => lastBidderIsPlayer;

    public override int GetBuyer() => lastBidder;

    /// <summary>Returns the last bid, or 0 if nobody bid for the storage unit.</summary>
    public override int GetPaidValue() => WasBiddenOn ? lastBidValue : 0;

    public override int GetOwnedValue() => GetTotalValue(useFullPrice: false);
}

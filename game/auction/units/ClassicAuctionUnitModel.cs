namespace Vantor;

/// <summary>A unit for which bids are made, and all that is known of them.</summary>
public class ClassicAuctionUnitModel(List<RuntimeItemData> itemsData, AsyncItemViewList itemViews, int unitIndex) : GameplayUnitModel(itemsData, itemViews, unitIndex)
{
    /// <summary>Places of bidders in the auction; -1 while there is none.</summary>
    public int lastBidder { get; private set; } = -1;
    public int secondToLastBidder { get; private set; } = -1;
    public bool lastBidderIsPlayer { get; private set; }
    public int initialBidValue { get; private set; }
    public int lastBidValue { get; private set; }

    /// <summary>What the next bid pays.</summary>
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

    /// <summary>The next value stays as it is: the auctioneer names it.</summary>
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

    /// <summary>Raises the last bid for the one who made it.</summary>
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

    /// <summary>A passed offer that nobody else wanted either costs nobody anything.</summary>
    public override int GetPaidValue() => WasBiddenOn ? lastBidValue : 0;

    public override int GetOwnedValue() => GetTotalValue(useFullPrice: false);
}

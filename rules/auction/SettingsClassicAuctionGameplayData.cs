namespace Vantor.SettingsData;

/// <summary>How the classic auction runs, and those that are built on it.</summary>
public class SettingsClassicAuctionGameplayData : BaseData
{
    public float startingPricePercentageMin;
    public float startingPricePercentageMax;
    public AuctioneerTimes auctioneerTimes = new();

    /// <summary>In rising order of their values.</summary>
    public BidIncrement[] bidIncrements = [];
    public InspectConfig inspectConfig = new();

    /// <summary>Seconds between two items that a bidder carries away.</summary>
    public float botCollectTimePerItem;

    /// <summary>Seconds to answer a bid-or-pass question.</summary>
    public float bidOrPassTime;
    public AutoBidConfig autoBid = new();

    /// <summary>By how much the next bid tops a bid; the last step counts for everything above it.</summary>
    public int GetIncrementForValue(int value)
    {
        // asked in each frame of a falling price: nothing is allocated
        foreach (var step in bidIncrements)
            if (step.maxValue > value)
                return step.increment;
        return bidIncrements.LastOrDefault()?.increment ?? 0;
    }
}

/// <summary>Seconds from each call of the auctioneer to the next.</summary>
public class AuctioneerTimes
{
    public float announceNextBidValue;
    public float countOnce;
    public float countTwice;
    public float closeAuction;
}

/// <summary>The step between two bids, for bids below a value.</summary>
public class BidIncrement
{
    public int maxValue;
    public int increment;
}

/// <summary>Holding the bid button bids by itself.</summary>
public class AutoBidConfig
{
    public int unlockLevel;
    public float secondsToActivate;
}

namespace Vantor.SettingsData;

/// <summary>Settings for classic auctions, and for the kinds of auctions that are based on them.</summary>
public class SettingsClassicAuctionGameplayData : BaseData
{
    public float startingPricePercentageMin;
    public float startingPricePercentageMax;
    public AuctioneerTimes auctioneerTimes = new();

    /// <summary>The amounts by which bids rise, starting with the one for the lowest bids.</summary>
    public BidIncrement[] bidIncrements = [];
    public InspectConfig inspectConfig = new();

    /// <summary>Seconds between two items that a rival carries out of a won unit.</summary>
    public float botCollectTimePerItem;

    /// <summary>Seconds that the player has to answer a bid-or-pass question.</summary>
    public float bidOrPassTime;
    public AutoBidConfig autoBid = new();

    /// <summary>Returns by how much the next bid must exceed this one. A value above all ranges uses the last increment.</summary>
    public int GetIncrementForValue(int value)
    {
        // Dutch auctions call this method in every frame, so it must not allocate memory.
        foreach (var range in bidIncrements)
            if (range.maxValue > value)
                return range.increment;
        return bidIncrements.LastOrDefault()?.increment ?? 0;
    }
}

/// <summary>Seconds between the calls of the auctioneer.</summary>
public class AuctioneerTimes
{
    public float announceNextBidValue;
    public float countOnce;
    public float countTwice;
    public float closeAuction;
}

/// <summary>The amount by which bids rise while they are below maxValue.</summary>
public class BidIncrement
{
    public int maxValue;
    public int increment;
}

/// <summary>Settings for automatic bidding, which starts when the player holds the bid button.</summary>
public class AutoBidConfig
{
    public int unlockLevel;
    public float secondsToActivate;
}

namespace Vantor.RuntimeData;

/// <summary>One unit of a lot.</summary>
public class AuctionUnitData
{
    public List<RuntimeItemData> items = [];

    /// <summary>The items that lie in a box, by their ids; none when chance packs them.</summary>
    public List<string>? boxed;

    /// <summary>The highest bid of each computer bidder, by name.</summary>
    public Dictionary<string, int> bids = [];

    /// <summary>Where the bidding opens.</summary>
    public int initialValue;
}

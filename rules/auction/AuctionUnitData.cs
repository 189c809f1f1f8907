namespace Vantor.RuntimeData;

/// <summary>One storage unit of an auction, with its items.</summary>
public class AuctionUnitData
{
    public List<RuntimeItemData> items = [];

    /// <summary>The ids of the items that are packed in boxes. If this is null, the client decides at random which items are packed.</summary>
    public List<string>? boxed;

    /// <summary>The highest bid that each rival will make for this unit, by the rival's name.</summary>
    public Dictionary<string, int> bids = [];

    /// <summary>The opening bid for this storage unit.</summary>
    public int initialValue;
}

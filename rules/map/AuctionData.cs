namespace Vantor.RuntimeData;

/// <summary>How often a player has used one auction.</summary>
public class AuctionData
{
    public string auctionId = "";

    /// <summary>The number of entries since the last cooldown.</summary>
    public int numEntries;
    public int amountPlayed;

    /// <summary>When the cooldown ends.</summary>
    public DateTime endDateTime;

    /// <summary>The id of the last paid entry, until its auction is finished. A player who paid but couldn't play can enter again for free.</summary>
    public string paidEntry = "";

    public void UpdateValues(AuctionData newValue)
    {
        auctionId = newValue.auctionId;
        numEntries = newValue.numEntries;
        endDateTime = newValue.endDateTime;
        amountPlayed = newValue.amountPlayed;
        paidEntry = newValue.paidEntry;
    }

    /// <summary>Returns true if the player has no entries left before the cooldown ends.</summary>
    public bool IsCooldown(int largestNumEntriesCost, DateTime now) => numEntries + 1 > largestNumEntriesCost && endDateTime > now;
}

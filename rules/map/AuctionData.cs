namespace Vantor.RuntimeData;

/// <summary>How much a player has used one auction.</summary>
public class AuctionData
{
    public string auctionId = "";

    /// <summary>Entries used since the last cooldown.</summary>
    public int numEntries;
    public int amountPlayed;

    /// <summary>The end of the cooldown.</summary>
    public DateTime endDateTime;

    /// <summary>The entry that was paid last, until its auction is settled. Whoever hasn't seen what he has paid for goes in again for nothing.</summary>
    public string paidEntry = "";

    public void UpdateValues(AuctionData newValue)
    {
        auctionId = newValue.auctionId;
        numEntries = newValue.numEntries;
        endDateTime = newValue.endDateTime;
        amountPlayed = newValue.amountPlayed;
        paidEntry = newValue.paidEntry;
    }

    /// <summary>Whether no entry is left until its end.</summary>
    public bool IsCooldown(int largestNumEntriesCost, DateTime now) => numEntries + 1 > largestNumEntriesCost && endDateTime > now;
}

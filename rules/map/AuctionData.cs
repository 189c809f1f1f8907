namespace Vantor.RuntimeData;

/// <summary>How often a player has entered and played one auction.</summary>
public class AuctionData
{
    public string auctionId = "";

    /// <summary>How often the player has entered the auction since its last cooldown.</summary>
    public int numEntries;
    public int amountPlayed;

    /// <summary>When the cooldown ends. It starts with the player's first entry, and until it ends, the number of entries is limited.</summary>
    public DateTime endDateTime;

    /// <summary>Identifies the player's last paid entry to the auction.
    /// Until this auction is finished, a repeated request with the same id costs nothing.</summary>
    public string paidEntry = "";

    public void UpdateValues(AuctionData newValue)
    {
        auctionId = newValue.auctionId;
        numEntries = newValue.numEntries;
        endDateTime = newValue.endDateTime;
        amountPlayed = newValue.amountPlayed;
        paidEntry = newValue.paidEntry;
    }

    /// <summary>Returns true if the player can't enter the auction again before the cooldown ends.</summary>
    /// <param name="largestNumEntriesCost">How often the player can enter the auction until then.</param>
    public bool IsCooldown(int largestNumEntriesCost, DateTime now) => numEntries >= largestNumEntriesCost && now < endDateTime;
}

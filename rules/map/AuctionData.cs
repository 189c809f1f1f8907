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
}

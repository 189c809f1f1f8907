namespace Vantor.Server;

/// <summary>The player's current auction. After its end, this is the last auction.</summary>
[PlayerRecord("Auction")]
public sealed class CurrentAuctionRecord
{
    public string auctionId = "";
    public string pinId = "";

    /// <summary>The id of the last paid entry into an auction. If the client repeats its request with the same id, it gets the same units again.</summary>
    public string entryId = "";

    /// <summary>True when the player has paid for this auction, entered another one, and then returned to this one, which now has new units. If the player
    /// enters another auction once more, the payment for this one expires.</summary>
    public bool isDrawnAnew;

    /// <summary>The auction's units and items; null after the auction is settled.</summary>
    public AuctionUnitsData? lot;

    /// <summary>How often each power-up was used in this auction, by its id.</summary>
    public Dictionary<string, int> powerUpsUsed = [];

    /// <summary>How many rivals the player has kicked out, by the unit's index.</summary>
    public Dictionary<int, int> kicks = [];

    /// <summary>The id of the last settled auction. If the client reports this auction once more, nothing changes.</summary>
    public string settledId = "";
}

namespace Vantor.Server;

/// <summary>The player's current auction or, between two auctions, the last one.</summary>
[PlayerRecord("Auction")]
public sealed class CurrentAuctionRecord
{
    public string auctionId = "";
    public string pinId = "";

    /// <summary>The id of the last paid entry into an auction. If the client repeats its request with the same id, it gets the same units again.</summary>
    public string entryId = "";

    /// <summary>True when the player has returned to this auction with an entry that was already paid, and the units were created anew. The entry expires when
    /// the player enters another auction.</summary>
    public bool isDrawnAnew;

    /// <summary>The auction's units and items; null after the auction is settled.</summary>
    public AuctionUnitsData? lot;

    /// <summary>How often each power-up was used in this auction, by its id.</summary>
    public Dictionary<string, int> powerUpsUsed = [];

    /// <summary>How many rivals the player has kicked out of the bidding for each storage unit, by the index of the unit.</summary>
    public Dictionary<int, int> kicks = [];

    /// <summary>The id of the last settled auction. If the client reports this auction once more, nothing changes.</summary>
    public string settledId = "";
}

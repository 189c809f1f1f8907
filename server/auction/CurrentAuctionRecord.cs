namespace Vantor.Server;

/// <summary>The player's current auction or, between two auctions, the last one.</summary>
[PlayerRecord("Auction")]
public sealed class CurrentAuctionRecord
{
    public string auctionId = "";
    public string pinId = "";

    /// <summary>The id that the client sent when the player entered the auction.
    /// If the client sends the same id again, it gets the same storage units again.</summary>
    public string entryId = "";

    /// <summary>True if the player has returned to this auction without a new payment, and has got new storage units.
    /// If the player then enters another auction, the old payment expires.</summary>
    public bool isDrawnAnew;

    /// <summary>The auction's units and items; null after the auction is settled.</summary>
    public AuctionUnitsData? lot;

    /// <summary>How often each power-up was used in this auction, by its id.</summary>
    public Dictionary<string, int> powerUpsUsed = [];

    /// <summary>How many rivals the player has kicked out of the bidding for each storage unit, by the index of the unit.</summary>
    public Dictionary<int, int> kicks = [];

    /// <summary>The id of the last settled auction. If the client reports this auction once more, nothing changes.</summary>
    public string settledId = "";

    /// <summary>Returns whether the player is back in this auction without a new payment.</summary>
    public bool HasReturnedForFree() => lot is not null && isDrawnAnew;

    /// <summary>Stores a new auction, in which the player hasn't used any power-ups yet.</summary>
    public void StartAuction(string newAuctionId, string newPinId, string newEntryId, AuctionUnitsData newLot, bool hasReturnedForFree)
    {
        auctionId = newAuctionId;
        pinId = newPinId;
        entryId = newEntryId;
        lot = newLot;
        isDrawnAnew = hasReturnedForFree;
        powerUpsUsed.Clear();
        kicks.Clear();
    }
}

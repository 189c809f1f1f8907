namespace Vantor.Server;

/// <summary>The auction in which a player is, or was last.</summary>
[PlayerRecord("Auction")]
public sealed class PlayerAuction
{
    public string auctionId = "";
    public string pinId = "";

    /// <summary>The entry that was paid for it. It comes again when the player hasn't seen the lot.</summary>
    public string entryId = "";

    /// <summary>He had paid for it before he went elsewhere, and came back. That counts once: if he goes again, he has had it.</summary>
    public bool isDrawnAnew;

    /// <summary>None once it is settled.</summary>
    public AuctionUnitsData? lot;

    /// <summary>How often each help was paid for in this auction.</summary>
    public Dictionary<string, int> powerUpsUsed = [];

    /// <summary>How many rivals were paid to be thrown out, by unit.</summary>
    public Dictionary<int, int> kicks = [];

    /// <summary>The auction that was settled last. Its report may come again, under another request's id.</summary>
    public string settledId = "";
}

namespace Vantor.Server;

/// <summary>A real player's deal on the market. It contains the offered item or money until another player accepts the deal. Then it contains the money or the
/// item that the owner of the deal can collect.</summary>
[SharedRecord("MarketDeal")]
public sealed class MarketDealRecord
{
    public NegotiationSaveData deal = new();

    /// <summary>For each hour up to this time, the server has already decided whether a made-up player accepts the deal.</summary>
    public DateTime seenUntil;
}

/// <summary>Marks a made-up player's deal as accepted by a real player. The record's key is the id of the deal.</summary>
[SharedRecord("MarketDealTaken")]
public sealed class AcceptedDealRecord
{
    /// <summary>The time from which this record can be deleted, because the deal is no longer shown.</summary>
    public DateTime until;
}

/// <summary>
/// Reported when the player has completed a trade on the market. IsOwnDeal is true if the player had proposed the deal, and false if another player had.
/// </summary>
public sealed record MarketDealMadeEvent(TypeNegotiation Type, string ItemConfigId, bool IsOwnDeal) : PlayerEvent;

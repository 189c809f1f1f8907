namespace Vantor.Server;

/// <summary>A real player's deal on the market. It contains the offered item or money until the deal is accepted, and then what its owner can
/// collect.</summary>
[WorldRecord("MarketDeal")]
public sealed class MarketDealRecord
{
    public NegotiationSaveData deal = new();

    /// <summary>The time until which it has been drawn whether a made-up player accepts the deal.</summary>
    public DateTime seenUntil;
}

/// <summary>Marks a made-up player's deal as accepted by a real player. Its key is the id of the deal.</summary>
[WorldRecord("MarketDealTaken")]
public sealed class AcceptedDealRecord
{
    /// <summary>When this mark can be deleted, because the deal is no longer shown.</summary>
    public DateTime until;
}

/// <summary>The player has traded on the market, in a deal of their own or of another player.</summary>
public sealed record MarketDealMadeEvent(TypeNegotiation Type, string ItemConfigId, bool IsOwn) : PlayerEvent;

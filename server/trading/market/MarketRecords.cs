namespace Vantor.Server;

/// <summary>A deal of a real player. It holds what the other side gets, and after that what its owner has yet to fetch.</summary>
[WorldRecord("MarketDeal")]
public sealed class MarketDeal
{
    public NegotiationSaveData deal = new();

    /// <summary>Until which hour it was drawn whether a stranger agrees.</summary>
    public DateTime seenUntil;
}

/// <summary>A deal of the wide world that a real player has taken.</summary>
[WorldRecord("MarketDealTaken")]
public sealed class TakenDeal
{
    /// <summary>By then nobody would see it any more.</summary>
    public DateTime until;
}

/// <summary>The player has traded with somebody: with his own deal, or with another's.</summary>
public sealed record DealMade(TypeNegotiation Type, string ItemConfigId, bool IsOwn) : Fact;

namespace Vantor;

/// <summary>Names an offer of the flea market.</summary>
public class FleaMarketOfferRequest : BuildingInsideRequest
{
    public string offerId = "";
}

public sealed class FleaMarketBargainRequest : FleaMarketOfferRequest
{
    public FleaMarketBagainOfferData[] bargain = [];
}

public sealed class AdResetFleaMarketRequest : BuildingInsideRequest
{
    public string adControlId = "";
}

/// <summary>Every answer about the flea market carries all of its record.</summary>
public class ResponseFleaMarket : GameResponseBase
{
    public FleaMarketData? playerFleaMarket;
}

public class ResponseBargainFleaMarket : ResponseFleaMarket
{
    public BargainState bargainResult;

    /// <summary>What the player has got.</summary>
    public FleaMarketBagainOfferData[]? rewards;
}

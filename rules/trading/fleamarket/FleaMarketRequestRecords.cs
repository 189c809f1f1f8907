namespace Vantor;

/// <summary>Refers to an offer of the flea market.</summary>
public class FleaMarketOfferRequest : BuildingInteriorRequest
{
    public string offerId = "";
}

public sealed class FleaMarketBargainRequest : FleaMarketOfferRequest
{
    public FleaMarketBagainOfferData[] bargain = [];
}

public sealed class AdResetFleaMarketRequest : BuildingInteriorRequest
{
    public string adControlId = "";
}

/// <summary>Base class of the answers about the flea market. Each contains the complete flea market.</summary>
public class ResponseFleaMarket : GameResponseBase
{
    public FleaMarketData? playerFleaMarket;
}

public class ResponseBargainFleaMarket : ResponseFleaMarket
{
    public BargainState bargainResult;

    /// <summary>What the player has received.</summary>
    public FleaMarketBagainOfferData[]? rewards;
}

namespace Vantor;

/// <summary>Base class for requests about one offer of the flea market.</summary>
public class RequestWithFleaMarketOfferId : BuildingInteriorRequestBase
{
    public string offerId = "";
}

public sealed class BargainAtFleaMarketRequest : RequestWithFleaMarketOfferId
{
    public FleaMarketBagainOfferData[] bargain = [];
}

public sealed class ResetFleaMarketByAdRequest : BuildingInteriorRequestBase
{
    public string adControlId = "";
}

/// <summary>The answer to requests about the flea market. It contains the complete flea market.</summary>
public class ResponseFleaMarket : GameResponseBase
{
    public FleaMarketData? playerFleaMarket;
}

public class ResponseBargainFleaMarket : ResponseFleaMarket
{
    public BargainState bargainResult;

    /// <summary>What the player has received from the seller, or null if the seller didn't accept.</summary>
    public FleaMarketBagainOfferData[]? rewards;
}

namespace Vantor;

/// <summary>Asks to enter an auction. The client sends these fields as HTTP headers.</summary>
public sealed class EnterAuctionRequest
{
    public string auctionConfigId = "";
    public string pinConfigId = "";
    public string ftue = "";
    public string viewAd = "";
    public string paymentCurrency = "";

    /// <summary>Identifies one attempt to enter an auction.
    /// If no answer comes, the client repeats the request with the same id, so that the player pays only once.</summary>
    public string entryId = "";
}

/// <summary>Reports the result of an auction. The server compares it with the storage units of this auction, and corrects impossible values.</summary>
public sealed class FinishAuctionRequest
{
    public string playerAuctionId = "";

    /// <summary>One number for each storage unit: 1 if the player bought it, otherwise 0.</summary>
    public List<int> boughtUnits = [];

    /// <summary>The final bid on each storage unit, whether it was the player's or a rival's.</summary>
    public List<int> unitsFinalBids = [];

    /// <summary>The ids of the items that the player loads on the car.</summary>
    public List<string> chosenItemsData = [];
    public bool boughtAD;
    public bool boughtHC;
    public string ftue = "";

    /// <summary>The profit of each rival, by name, and of the player, by user id. It is 0 for bidders who bought nothing.</summary>
    public Dictionary<string, int> biddersProfits = [];
}

/// <summary>The answer to a finished auction. It may contain an invitation to a special auction.</summary>
public sealed class AuctionFinishData : GameResponseBase
{
    public AuctionInvite? auctionInvite;
    public MapPinStateData? playerPinData;
}

/// <summary>Pays for a power-up in the current auction.</summary>
public sealed class BuyPowerUpRequest
{
    public string powerUpId = "";
    public string adControlId = "";

    /// <summary>
    /// The index of the storage unit, if the power-up kicks a rival out of the bidding or allows another guess in the price quiz. Otherwise empty.
    /// </summary>
    public string targetId = "";
}

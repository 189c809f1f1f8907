namespace Vantor;

/// <summary>Which auction the player enters, from where, and how he pays. Travels as headers.</summary>
public sealed class GetAuctionRequest
{
    public string auctionConfigId = "";
    public string pinConfigId = "";
    public string ftue = "";
    public string viewAd = "";
    public string paymentCurrency = "";

    /// <summary>Stays the same when the player tries again because no answer came: he pays once.</summary>
    public string entryId = "";
}

/// <summary>How an auction went. The server believes of it what its lot allows.</summary>
public sealed class FinishAuctionRequest
{
    public string playerAuctionId = "";

    /// <summary>1 for each unit that the player owns, else 0.</summary>
    public List<int> boughtUnits = [];

    /// <summary>The last bid on each unit, whoever made it.</summary>
    public List<int> unitsFinalBids = [];

    /// <summary>The ids of the items on the car.</summary>
    public List<string> chosenItemsData = [];
    public bool boughtAD;
    public bool boughtHC;
    public string ftue = "";
    public Dictionary<string, int> biddersProfits = [];
}

/// <summary>What an auction brought, and what comes after it.</summary>
public sealed class AuctionFinishData : GameResponseBase
{
    public AuctionInvite? auctionInvite;
    public MapPinStateData? playerPinData;
}

/// <summary>Pays for a help in the auction that is being played.</summary>
public sealed class BuyPowerUpRequest
{
    public string powerUpId = "";
    public string adControlId = "";

    /// <summary>What it is used on: for a kick the number of the unit.</summary>
    public string targetId = "";
}

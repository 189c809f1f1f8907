namespace Vantor.SettingsData;

/// <summary>What the flea market's people take for a fair bargain.</summary>
public class SettingsFleaMarketData : BaseData
{
    /// <summary>What they ask for counts so many times as much.</summary>
    public int requestValueMultiplier;

    /// <summary>The value of one unit.</summary>
    public Dictionary<CurrencyType, float> bargainWeights = [];

    /// <summary>A factor on an item's price.</summary>
    public Dictionary<Rarity, float> bargainItemWeights = [];
    public BargainAcceptance[] bargainAcceptance = [];
    public PurchasedLastBargain? purchasedLastBargain;
    public float xpMultiplier;

    /// <summary>Hard currency for new offers.</summary>
    public int dailyOffersResetHC;

    /// <summary>How often a day they can be bought.</summary>
    public int dailyOffersResetAmount;
    public int adResetOffersAmount;
}

/// <summary>The share of an offer's value below which an attempt fails outright.</summary>
public class BargainAcceptance
{
    /// <summary>From 1.</summary>
    public int attempt;
    public float rejectionPerc;
}

/// <summary>One more attempt that can be bought.</summary>
public class PurchasedLastBargain
{
    public bool active;
    public CostData price = new();
    public float rejectionPerc;
}

namespace Vantor.SettingsData;

/// <summary>Settings for the flea market, such as the value of items in a bargain.</summary>
public class SettingsFleaMarketData : BaseData
{
    /// <summary>The factor for the value of what the seller wants most.</summary>
    public int requestValueMultiplier;

    /// <summary>The value of one unit of each currency or material.</summary>
    public Dictionary<CurrencyType, float> bargainWeights = [];

    /// <summary>The factor for the price of items, by their rarity.</summary>
    public Dictionary<Rarity, float> bargainItemWeights = [];
    public BargainAcceptance[] bargainAcceptance = [];
    public PurchasedLastBargain? purchasedLastBargain;
    public float xpMultiplier;

    /// <summary>The price in hard currency for new offers.</summary>
    public int dailyOffersResetHC;

    /// <summary>How often the player can buy new offers each day.</summary>
    public int dailyOffersResetAmount;
    public int adResetOffersAmount;
}

/// <summary>The rule for one attempt. It fails immediately if the bargain's value is below this share of the offer's value.</summary>
public class BargainAcceptance
{
    /// <summary>The number of the attempt, starting at 1.</summary>
    public int attempt;
    public float rejectionPerc;
}

/// <summary>The settings for an additional attempt that the player can buy.</summary>
public class PurchasedLastBargain
{
    public bool active;
    public CostData price = new();
    public float rejectionPerc;
}

namespace Vantor.SettingsData;

/// <summary>Settings for the flea market, where the player exchanges items, materials and currencies with sellers.</summary>
public class SettingsFleaMarketData : BaseData
{
    /// <summary>Goods that a seller asks for are worth this many times their normal value in an exchange with this seller.</summary>
    public int requestValueMultiplier;

    /// <summary>How much one unit of each currency or material is worth to a seller.</summary>
    public Dictionary<CurrencyType, float> bargainWeights = [];

    /// <summary>The factors that turn an item's price into its value in a bargain, by the item's rarity.</summary>
    public Dictionary<Rarity, float> bargainItemWeights = [];
    public BargainAcceptance[] bargainAcceptance = [];
    public PurchasedLastBargain? purchasedLastBargain;
    public float xpMultiplier;

    /// <summary>The price in hard currency (gems) for new offers at all stalls.</summary>
    public int dailyOffersResetHC;

    /// <summary>How many times a day the player can pay hard currency (gems) to replace the offers at all stalls.</summary>
    public int dailyOffersResetAmount;
    public int adResetOffersAmount;

    /// <summary>The possible offers of each stall, from which the server chooses one at random. If an offer is an item, the type of the item is chosen
    /// later.</summary>
    public FleaMarketBagainOfferData[][] stallOffers = [];

    /// <summary>Returns whether a flea market with this number of stalls sells the material, at least on some days.</summary>
    public bool SellsMaterial(CurrencyType material, int stallCount) =>
        stallOffers.Take(stallCount).Any(offers => Array.Exists(offers, offer => offer.Currency == material));
}

/// <summary>The rule for one attempt to bargain. The attempt fails immediately if the player gives less than a certain fraction of the offer's value.</summary>
public class BargainAcceptance
{
    /// <summary>The number of the attempt to bargain for an offer, starting at 1.</summary>
    public int attempt;
    public float rejectionPerc;
}

/// <summary>The settings for an additional attempt to bargain, which the player can buy.</summary>
public class PurchasedLastBargain
{
    public bool active;
    public CostData price = new();
    public float rejectionPerc;
}

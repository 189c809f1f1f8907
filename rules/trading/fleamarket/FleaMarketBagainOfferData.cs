namespace Vantor.RuntimeData;

/// <summary>One entry of an offer, a bargain or its rewards at the flea market.</summary>
public class FleaMarketBagainOfferData
{
    /// <summary>Whether this is a currency, a material or an item.</summary>
    public EnumType bargainType;

    /// <summary>The name of the currency or material, or the id of a kind of item. In the player's bargain, it is the id of the player's own item.</summary>
    public string bargainSubType = "";
    public int amount;

    /// <summary>The currency or material of this entry, or ITEM for all items.</summary>
    [JsonIgnore] public CurrencyType Currency => bargainType switch
    {
        EnumType.CURRENCY or EnumType.MATERIAL => SubTypeParser.GetCurrencyTypeFromString(bargainType, bargainSubType),
        EnumType.ITEM => CurrencyType.ITEM,
        _ => throw new ArgumentException($"{bargainType} is not valid!"),
    };

    public FleaMarketBagainOfferData Copy() => (FleaMarketBagainOfferData)MemberwiseClone();
}

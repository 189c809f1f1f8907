namespace Vantor.RuntimeData;

/// <summary>A currency, material or item with its amount. Offers and bargains at the flea market consist of these.</summary>
public class FleaMarketBagainOfferData
{
    /// <summary>Whether this entry is a currency, a material or an item.</summary>
    public EnumType bargainType;

    /// <summary>The name of the currency or material, or the id of a kind of item. If the player offers an item, this is the id of that single item.</summary>
    public string bargainSubType = "";
    public int amount;

    /// <summary>The currency or material of this entry. If the entry is an item, the value is ITEM.</summary>
    [JsonIgnore]
    public CurrencyType Currency => bargainType switch
    {
        EnumType.CURRENCY or EnumType.MATERIAL => SubTypeParser.GetCurrencyTypeFromString(bargainType, bargainSubType),
        EnumType.ITEM => CurrencyType.ITEM,
        _ => throw new ArgumentException($"{bargainType} is not valid!"),
    };

    public FleaMarketBagainOfferData Copy() => (FleaMarketBagainOfferData)MemberwiseClone();
}

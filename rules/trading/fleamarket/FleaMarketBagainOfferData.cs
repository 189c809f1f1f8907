namespace Vantor.RuntimeData;

/// <summary>One thing in an offer, a bargain or its rewards.</summary>
public class FleaMarketBagainOfferData
{
    /// <summary>A currency, a material or an item.</summary>
    public EnumType bargainType;

    /// <summary>The currency's name, the kind of item, or in the player's bargain the player's very item.</summary>
    public string bargainSubType = "";
    public int amount;

    /// <summary>ITEM for a find.</summary>
    [JsonIgnore] public CurrencyType Currency => bargainType switch
    {
        EnumType.CURRENCY or EnumType.MATERIAL => SubTypes.GetCurrencyTypeFromString(bargainType, bargainSubType),
        EnumType.ITEM => CurrencyType.ITEM,
        _ => throw new ArgumentException($"{bargainType} is not valid!"),
    };

    public FleaMarketBagainOfferData Copy() => (FleaMarketBagainOfferData)MemberwiseClone();
}

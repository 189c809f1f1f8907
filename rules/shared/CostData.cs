namespace Vantor;

/// <summary>A price: an amount of a currency or material.</summary>
public class CostData
{
    public EnumType currencyType;
    public CurrencyType currencySubType;
    public int price;

    /// <summary>The id of the store product. It is needed only for prices in real money.</summary>
    public string? gameProductId;

    public CostData() { }

    public CostData(CostDataWithString cost)
    {
        currencyType = cost.currencyType;
        currencySubType = SubTypeParser.GetCurrencyTypeFromString(cost.currencyType, cost.currencySubType);
        price = cost.price;
        gameProductId = cost.gameProductId;
    }

    public CostData Clone() => (CostData)MemberwiseClone();
}

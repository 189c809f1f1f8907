namespace Vantor;

/// <summary>A price.</summary>
public class CostData
{
    public EnumType currencyType;
    public CurrencyType currencySubType;
    public int price;

    /// <summary>The store's product, for real money.</summary>
    public string? gameProductId;

    public CostData() { }

    public CostData(CostDataWithString cost)
    {
        currencyType = cost.currencyType;
        currencySubType = SubTypes.GetCurrencyTypeFromString(cost.currencyType, cost.currencySubType);
        price = cost.price;
        gameProductId = cost.gameProductId;
    }

    public CostData Clone() => (CostData)MemberwiseClone();
}

namespace Vantor;

/// <summary>A price as the settings contain it. Its sub-type can also be the id of an item, box or skin.</summary>
public class CostDataWithString
{
    public EnumType currencyType;
    public string? currencySubType;
    public int price;
    public string? gameProductId;
}

namespace Vantor;

/// <summary>A price as it is configured; its sub-type may also name an item, box or skin.</summary>
public class CostDataWithString
{
    public EnumType currencyType;
    public string? currencySubType;
    public int price;
    public string? gameProductId;
}

namespace Vantor;

/// <summary>
/// A price, as the settings files contain it. Its sub-type is a text: the name of a currency or material, or the id of an item, mystery box or skin.
/// </summary>
public class CostDataWithString
{
    public EnumType currencyType;
    public string? currencySubType;
    public int price;
    public string? gameProductId;
}

namespace Vantor.RuntimeData;

/// <summary>An amount of one material.</summary>
public class BuildingMaterialsData
{
    public CurrencyType currencyType;
    public int value;
}

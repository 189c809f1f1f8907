namespace Vantor.RuntimeData;

/// <summary>A kind of building material, and how much of it the player owns.</summary>
public class BuildingMaterialsData
{
    public CurrencyType currencyType;
    public int value;
}

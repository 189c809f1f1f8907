namespace Vantor;

/// <summary>The price of an additional slot in a building.</summary>
public class PurchasableValueSlot
{
    public int slotNumber;
    public CostData price = new();
}
